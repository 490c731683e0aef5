import { DoubleSide, MeshBasicMaterial, type Object3D, Vector2 } from 'three'
import { extend } from './commands'
import type { Engine } from './engine'
import { createTriangles } from './triangles'

declare module './commands' {
  interface Commands {
    /** Returns the key of the front element at a point of the view, the node name of a marker, or an empty string. */
    GetIdByMouse(point: { x: number; y: number }): string
    /** Adds a mesh of the given elements, joined by "#", to the scene and returns its name. The caller must remove it. */
    GetTempObjectById(keys: string): string
    /** Returns the triangle corners of the given elements, nine numbers for each triangle. */
    GetMeshById(keys: string): number[]
    /** Returns the face of the section box at a point of the view, 1 to 6, or 0 if there is none. */
    GetClipBoxIdByMouse(point: { x: number; y: number }): number
  }
}

export function installPicker(engine: Engine): void {
  const { commands, models, picker, root, raycaster } = engine

  const triangles = (keys: string): number[] => {
    root.updateMatrixWorld()
    const list: number[] = []
    for (const [mesh, ordinals] of models.select(keys))
      for (const ordinal of ordinals) mesh.eachCorner(ordinal, ({ x, y, z }) => list.push(x, y, z))
    return list
  }

  /** Returns the first intersection with some nodes or their descendants at a point of the view. */
  const meet = (point: { x: number; y: number }, nodes: Object3D[]) => {
    raycaster.setFromCamera(new Vector2(point.x, point.y), engine.camera)
    return raycaster.intersectObjects(nodes)[0]
  }

  /** Markers have no picking codes and are found by a ray. Elements don't cover them, but glTF models do. */
  function markerAt(point: { x: number; y: number }): string | undefined {
    const markers = root.children.filter(({ name, visible }) => visible && name.includes('ACT_'))
    const hit = markers.length ? meet(point, markers) : undefined
    if (!hit) return
    const cover = meet(
      point,
      root.children.filter(({ name }) => name.startsWith('KV_'))
    )
    if (cover && cover.distance < hit.distance) return
    return markers.find(marker => marker === hit.object || marker.getObjectById(hit.object.id))?.name
  }

  extend(commands, {
    GetIdByMouse: point => markerAt(point) ?? picker.at(point)?.key ?? '',

    GetTempObjectById(keys) {
      const mesh = createTriangles(triangles(keys), new MeshBasicMaterial({ side: DoubleSide, visible: false }))
      mesh.name = 'tempNode'
      root.add(mesh)
      return mesh.name
    },

    GetMeshById: triangles,

    GetClipBoxIdByMouse(point) {
      const box = root.getObjectByName('clipbox')
      const triangle = box && meet(point, [box])?.faceIndex
      return typeof triangle === 'number' ? Math.floor(triangle / 2) + 1 : 0
    }
  })
}
