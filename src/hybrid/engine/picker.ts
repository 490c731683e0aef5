import { Color, Frustum, Matrix4, NearestFilter, PerspectiveCamera, WebGLRenderTarget } from 'three'
import { narrow } from './elements-codes'
import type { ElementMesh } from './elements-mesh'
import type { Registry } from './registry'
import type { Viewer } from './viewer'

/** A rectangle of the view, in pixels from its top left corner. */
export interface Area {
  left: number
  top: number
  width: number
  height: number
}

interface Picked {
  key: string
  mesh: ElementMesh
  ordinal: number
}

export type Picker = ReturnType<typeof createPicker>

/**
 * Finds elements by rendering them with codes as colours: one image has the code of the mesh at each pixel, the other that of the element.
 * Only the requested pixels are rendered. An element that is hidden behind others isn't found.
 */
export function createPicker({ container, renderer, root }: Viewer, models: Registry, view: () => PerspectiveCamera) {
  const camera = new PerspectiveCamera()
  models.codes.background = new Color(0)

  /** Renders both images of an area. Each pixel has three bytes for the code and one for the opacity; the lowest row comes first. */
  function read({ left, top, width, height }: Area): [meshes: DataView, elements: DataView] {
    camera.copy(view(), false)
    camera.setViewOffset(container.clientWidth, container.clientHeight, left, top, width, height)
    camera.updateMatrixWorld()
    root.updateMatrixWorld()
    const intoView = new Matrix4().multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse)
    for (const mesh of models.meshes()) {
      narrow(mesh, new Frustum().setFromProjectionMatrix(intoView.clone().multiply(mesh.node.matrixWorld)))
    }

    const target = new WebGLRenderTarget(width, height, { count: 2, minFilter: NearestFilter, magFilter: NearestFilter })
    renderer.setRenderTarget(target)
    renderer.render(models.codes, camera)
    const picture = (number: number): DataView => {
      const bytes = new Uint8Array(width * height * 4)
      renderer.readRenderTargetPixels(target, 0, 0, width, height, bytes, undefined, number)
      return new DataView(bytes.buffer)
    }
    const pictures: [DataView, DataView] = [picture(0), picture(1)]
    renderer.setRenderTarget(null)
    target.dispose()
    return pictures
  }

  const codeAt = (picture: DataView, pixel: number): number => picture.getUint32(pixel * 4) >>> 8

  /** A mesh's code has the number of its package, starting at 1, in the first byte and its own number in the other two. */
  function decode(meshCode: number, elementCode: number): Picked | undefined {
    const owner = models.packages[(meshCode >> 16) - 1]
    const mesh = owner?.meshes[meshCode & 0xffff]
    const ordinal = mesh?.source.decode(elementCode) ?? -1
    const id = mesh?.source.ids[ordinal]
    if (owner && mesh && id !== undefined) return { key: mesh.key(ordinal), mesh, ordinal }
  }

  function visibleIn(area: Area): Picked[] {
    const [meshes, elements] = read(area)
    const codes = new Set<number>()
    for (let pixel = 0; pixel < area.width * area.height; pixel++) codes.add(codeAt(meshes, pixel) * 2 ** 24 + codeAt(elements, pixel))
    return [...codes].map(code => decode(Math.floor(code / 2 ** 24), code % 2 ** 24)).filter(picked => picked !== undefined)
  }

  return {
    read,

    /** Returns the front element at a point of the view. Both coordinates range from -1 to 1, from left to right and from bottom to top. */
    at({ x, y }: { x: number; y: number }): Picked | undefined {
      const left = Math.floor(((x + 1) / 2) * container.clientWidth)
      const top = Math.floor(((1 - y) / 2) * container.clientHeight)
      const [meshes, elements] = read({ left, top, width: 1, height: 1 })
      return decode(codeAt(meshes, 0), codeAt(elements, 0))
    },

    /**
     * Returns all elements that are visible in an area. Each further layer adds those that become visible when the previous ones are
     * hidden.
     */
    within(area: Area, layers = 1): Picked[] {
      const found: Picked[] = []
      const hide = (picked: Picked[], hidden: number): void => {
        for (const { mesh, ordinal } of picked) {
          mesh.table.hidden[ordinal] = hidden
          mesh.table.commit([ordinal])
        }
      }
      for (let layer = 0; layer < layers; layer++) {
        const next = visibleIn(area)
        if (!next.length) break
        found.push(...next)
        hide(next, 1)
      }
      hide(found, 0)
      return found
    }
  }
}
