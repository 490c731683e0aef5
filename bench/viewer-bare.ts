/*
 * Shows the viewer's model files with plain three.js, and offers the steps as `window.bare` to
 * bench/viewer.ts. `load` makes one mesh per file, and `merge` a single mesh of all files. Both
 * clear the shared scene first, so `draw` renders what the last of them left there. `merge` also
 * sets the camera.
 */
import { unzipSync } from 'fflate'
import {
  BufferAttribute,
  BufferGeometry,
  LinearSRGBColorSpace,
  Mesh,
  MeshBasicMaterial,
  PerspectiveCamera,
  Scene,
  WebGLRenderer
} from 'three'

/** The same model in plain three.js, for comparison with the viewer. */
const renderer = new WebGLRenderer({ alpha: true, antialias: true, preserveDrawingBuffer: true })
renderer.outputColorSpace = LinearSRGBColorSpace
renderer.setClearColor(0xffffff)
renderer.setSize(innerWidth, innerHeight)
document.body.append(renderer.domElement)
const gl = renderer.getContext()
/**
 * Reading a pixel waits until the GPU has carried out the earlier commands, so that their cost
 * falls into the measured time.
 */
const finish = (): void => gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4))
const scene = new Scene()
const camera = new PerspectiveCamera()
const material = new MeshBasicMaterial({ vertexColors: true })

async function fetchParts(address: string): Promise<{ position: Float32Array; index: Uint32Array; colour: Uint8Array }> {
  const files = Object.entries(unzipSync(new Uint8Array(await (await fetch(address)).arrayBuffer())))
  // `.buffer` ignores the offset and length of a view, so this relies on each unzipped file having
  // its own buffer.
  const part = (ending: string): ArrayBufferLike => (files.find(([name]) => name.endsWith(ending)) as [string, Uint8Array])[1].buffer
  return { position: new Float32Array(part('.ver')), index: new Uint32Array(part('.pos')), colour: new Uint8Array(part('.color')) }
}

function show(position: Float32Array, index: Uint32Array, colour: Uint8Array): void {
  const geometry = new BufferGeometry()
  geometry.setIndex(new BufferAttribute(index, 1))
  geometry.setAttribute('position', new BufferAttribute(position, 3))
  geometry.setAttribute('color', new BufferAttribute(colour, 4, true))
  const mesh = new Mesh(geometry, material)
  // Otherwise three.js would skip meshes outside the camera's view, and not upload their arrays.
  mesh.frustumCulled = false
  scene.add(mesh)
}

function clear(): void {
  // Removing a mesh from the scene doesn't free its GPU buffers, so this comes before `clear`.
  for (const mesh of scene.children as Mesh[]) mesh.geometry.dispose()
  scene.clear()
}

const bare = {
  renderer,

  /** Disposes of the previous model, unzips the files and uploads their arrays to the GPU. */
  async load(addresses: string[]) {
    clear()
    finish()
    for (const address of addresses) {
      const { position, index, colour } = await fetchParts(address)
      show(position, index, colour.subarray(0, (position.length / 3) * 4))
    }
    const draw = gl.drawElements
    // The renderer uploads the arrays while it renders. Without the draw calls, `load` measures
    // the upload but no frame.
    gl.drawElements = () => {}
    renderer.render(scene, camera)
    gl.drawElements = draw
    finish()
  },

  /** Merges all files into one mesh, and renders it from the position of the viewer's camera. */
  async merge(addresses: string[], view: { matrix: number[]; projection: number[] }) {
    clear()
    const parts = await Promise.all(addresses.map(fetchParts))
    const position = new Float32Array(parts.reduce((sum, part) => sum + part.position.length, 0))
    const index = new Uint32Array(parts.reduce((sum, part) => sum + part.index.length, 0))
    const colour = new Uint8Array((position.length / 3) * 4)
    let vertices = 0
    let corners = 0
    for (const part of parts) {
      position.set(part.position, vertices * 3)
      part.index.forEach((vertex, corner) => {
        // Indices count from the start of their own file: after a file with 24 vertices, vertex 5
        // becomes 29.
        index[corners + corner] = vertices + vertex
        // The files have a colour per corner, the mesh one per vertex. If corners share a vertex,
        // the last one wins.
        colour.set(part.colour.subarray(corner * 4, corner * 4 + 4), (vertices + vertex) * 4)
      })
      vertices += part.position.length / 3
      corners += part.index.length
    }
    show(position, index, colour)
    // Otherwise rendering would rebuild the matrix from the camera's position, rotation and scale,
    // and lose the one set here.
    camera.matrixAutoUpdate = false
    camera.matrix.fromArray(view.matrix)
    camera.projectionMatrix.fromArray(view.projection)
    camera.projectionMatrixInverse.copy(camera.projectionMatrix).invert()
    camera.updateMatrixWorld(true)
  },

  draw() {
    renderer.render(scene, camera)
    finish()
  }
}

export type Bare = typeof bare
Object.assign(window, { bare })
