// Writes the walking figure of the viewer: a site worker in metres, with y up, who looks along +z and has the feet at the origin.
// npx tsx scripts/viewer-figure.ts
import { mkdirSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { zipSync } from 'fflate'
import {
  AnimationClip,
  type BufferGeometry,
  CapsuleGeometry,
  ColorManagement,
  CylinderGeometry,
  Euler,
  Group,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
  Quaternion,
  QuaternionKeyframeTrack,
  SphereGeometry
} from 'three'
import { GLTFExporter } from 'three/addons/exporters/GLTFExporter.js'

// The viewer doesn't convert colours.
ColorManagement.enabled = false

const paint = (color: number): MeshStandardMaterial => new MeshStandardMaterial({ color, roughness: 1 })
const skin = paint(0x9a6a4c)
const vest = paint(0xb34a08)
const stripe = paint(0x9aa08c)
const shirt = paint(0x2b3a55)
const trousers = paint(0x1c2436)
const boots = paint(0x14100c)
const helmet = paint(0x9a7a10)

/** Creates a joint at a position in its parent, with the parts that rotate with it. */
function joint(name: string, [x, y, z]: [number, number, number], ...parts: Object3D[]): Group {
  const group = new Group()
  group.name = name
  group.position.set(x, y, z)
  return group.add(...parts)
}

function part(
  geometry: BufferGeometry,
  material: MeshStandardMaterial,
  y: number,
  z = 0,
  scale: [number, number, number] = [1, 1, 1]
): Mesh {
  const mesh = new Mesh(geometry, material)
  mesh.position.set(0, y, z)
  mesh.scale.set(...scale)
  return mesh
}

/** Creates a limb that hangs down from its joint. */
const limb = (radius: number, length: number, material: MeshStandardMaterial): Mesh =>
  part(new CapsuleGeometry(radius, length - radius, 3, 10), material, -length / 2)

const leg = (name: string, x: number): Group =>
  joint(
    name,
    [x, 0.9, 0],
    limb(0.085, 0.44, trousers),
    joint(
      `${name}Knee`,
      [0, -0.44, 0],
      limb(0.065, 0.4, trousers),
      part(new CapsuleGeometry(0.055, 0.14, 3, 10).rotateX(Math.PI / 2), boots, -0.405, 0.05)
    )
  )

const arm = (name: string, x: number): Group =>
  joint(
    name,
    [x, 0.5, 0],
    limb(0.055, 0.3, shirt),
    joint(`${name}Elbow`, [0, -0.3, 0], limb(0.045, 0.26, shirt), part(new SphereGeometry(0.05, 10, 8), skin, -0.3))
  )

const head = joint(
  'head',
  [0, 0.62, 0],
  part(new CapsuleGeometry(0.055, 0.08, 3, 10), skin, 0),
  part(new SphereGeometry(0.105, 14, 10), skin, 0.13, 0.01, [0.9, 1.15, 1]),
  part(new SphereGeometry(0.13, 16, 8, 0, Math.PI * 2, 0, Math.PI / 2), helmet, 0.16),
  part(new CylinderGeometry(0.15, 0.155, 0.015, 16), helmet, 0.165, 0.02)
)

const body = joint(
  'body',
  [0, 0.92, 0],
  part(new CapsuleGeometry(0.165, 0.3, 4, 16), vest, 0.29, 0, [1.12, 1, 0.72]),
  part(new CylinderGeometry(0.166, 0.17, 0.18, 16), vest, 0.09, 0, [1.12, 1, 0.72]),
  part(new CylinderGeometry(0.17, 0.17, 0.05, 16), stripe, 0.22, 0, [1.12, 1, 0.72]),
  part(new CapsuleGeometry(0.14, 0.06, 3, 12), trousers, 0.02, 0, [1.1, 1, 0.75]),
  head,
  arm('leftArm', 0.222),
  arm('rightArm', -0.222)
)

const figure = new Group().add(body, leg('leftLeg', 0.095), leg('rightLeg', -0.095))

/** Number of keyframes. Two steps take one second. The angles are waves around the x axis; positive ones swing a limb back. */
const STEPS = 16
const swing = (name: string, angle: (phase: number) => number): QuaternionKeyframeTrack => {
  const phases = Array.from({ length: STEPS + 1 }, (_, n) => n / STEPS)
  const turns = phases.flatMap(phase => new Quaternion().setFromEuler(new Euler(angle(phase * Math.PI * 2), 0, 0)).toArray())
  return new QuaternionKeyframeTrack(`${name}.quaternion`, phases, turns)
}
const sides = [
  { side: 'left', start: 0 },
  { side: 'right', start: Math.PI }
]
const walk = new AnimationClip('walk', 1, [
  swing('body', phase => 0.04 + 0.015 * Math.cos(2 * phase)),
  ...sides.flatMap(({ side, start }) => [
    swing(`${side}Leg`, phase => -0.48 * Math.sin(phase + start) - 0.06),
    // The knee bends while the leg moves forward.
    swing(`${side}LegKnee`, phase => 0.08 + 0.85 * Math.max(0, Math.cos(phase + start)) ** 2),
    swing(`${side}Arm`, phase => 0.42 * Math.sin(phase + start)),
    swing(`${side}ArmElbow`, phase => -0.3 + 0.18 * Math.sin(phase + start))
  ])
])

// The exporter needs the browser's `FileReader`.
Object.assign(globalThis, {
  FileReader: class {
    result?: ArrayBuffer
    onloadend?: () => void
    async readAsArrayBuffer(blob: Blob) {
      this.result = await blob.arrayBuffer()
      this.onloadend?.()
    }
  }
})
const asset = await new GLTFExporter().parseAsync(figure, { binary: true, animations: [walk] })

const folder = fileURLToPath(new URL('../public/hybrid/', import.meta.url))
mkdirSync(folder, { recursive: true })
writeFileSync(`${folder}person.zb`, zipSync({ 'person.zb': new Uint8Array(asset as ArrayBuffer) }, { level: 9, mtime: '2026-01-01' }))
