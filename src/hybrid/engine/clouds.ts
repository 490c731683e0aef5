/*
 * Turns the scans of a package into three.js point clouds in the engine's `points` group. The
 * loader reads the list of names first, then handles one cloud at a time: read, build, add to the
 * scene, report. If a step throws, the clouds added so far are disposed of and the error goes on
 * to the caller.
 */
import { Box3, BufferAttribute, BufferGeometry, NoBlending, Points, ShaderMaterial } from 'three'
import type { Engine } from './engine'
import type { Load } from './loader'
import { addressIn } from './package'
import type { CloudData } from './package-cloud'
import { disposeObject } from './viewer'

/** Points are one pixel large at every distance. */
const material = (): ShaderMaterial =>
  new ShaderMaterial({
    blending: NoBlending,
    vertexShader: /* glsl */ `
      attribute vec3 colour;
      varying vec3 shown;
      void main() {
        shown = colour;
        gl_PointSize = 1.;
        gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.);
      }`,
    fragmentShader: /* glsl */ `
      varying vec3 shown;
      void main() {
        gl_FragColor = vec4(shown, 1.);
      }`
  })

/** Creates the points of a scan, whose file is in metres. */
function createCloud(name: string, { origin, position, colour }: CloudData): Points {
  const geometry = new BufferGeometry()
  geometry.setAttribute('position', new BufferAttribute(position, 3))
  // Normalised, so integer channels reach the shader as 0 to 1: a byte of 255 becomes 1.
  geometry.setAttribute('colour', new BufferAttribute(colour, 3, true))
  const cloud = new Points(geometry, material())
  cloud.name = name
  cloud.scale.setScalar(1000)
  // Scaling doesn't affect an object's own position, so the origin needs its own conversion:
  // origin 2 and point 0.5 give 2000 + 500 = 2500.
  cloud.position.set(...origin).multiplyScalar(1000)
  return cloud
}

/** Loads the clouds of a package sequentially. Their points can't be picked or hidden. */
export async function loadClouds({ points, commands }: Engine, { tag, address, folder, stem, read, arrived }: Load): Promise<void> {
  const clouds: Points[] = []
  try {
    const names = await read('cloudList', address, stem)
    for (const [number, name] of names.entries()) {
      const cloud = createCloud(`${tag}_${name}`, await read('cloud', addressIn(folder, `zb/${name}.zb`), name))
      clouds.push(cloud)
      points.add(cloud)
      // `number` starts at 0, so the second of four clouds reports 0.5 and the last 1.
      commands.OnLoadModelProcess((number + 1) / names.length, tag)
      arrived(number, new Box3().setFromObject(cloud))
    }
  } catch (error) {
    clouds.forEach(disposeObject)
    throw error
  }
}
