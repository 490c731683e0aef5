import { Vector3, type Vector3Like } from 'three'
import { extend } from './commands'
import type { ElementMesh } from './elements-mesh'
import type { Engine } from './engine'

declare module './commands' {
  interface Commands {
    /** Pushes every element away from the middle of the scene, the further the more; 0 brings all back. */
    Blow(value: number): void
    /** Moves elements on by some millimetres. */
    SetElementOffset(keys: string, x: number, y: number, z: number): void
    /** Middle of an element [x, y, z], however the view is exploded. */
    GetCenterById(key: string): [number, number, number] | undefined
    /** Ties a marker to an element, with which it then moves. */
    MarkerLinkElement(marker: string, key: string): void
  }
  interface State {
    KV_blowValue: number
    /** Ties of markers to elements, five values each: node name, key, and where the element's middle was. */
    KV_LinkArray: (string | number)[]
  }
}

/** How elements are pushed apart: by their distance from the middle, times the strength. */
interface Blast {
  middle: Vector3
  strength: number
}

const push = ({ middle, strength }: Blast, centre: Vector3): Vector3 => centre.clone().sub(middle).multiplyScalar(strength)

/** Adds a shift to that of an element in a list of three numbers each. */
function shift(list: Float32Array, ordinal: number, by: Vector3Like): void {
  sum
    .fromArray(list, ordinal * 3)
    .add(by)
    .toArray(list, ordinal * 3)
}
const sum = new Vector3()

export function installExplode({ commands, state, models, rig, root }: Engine): void {
  let blast: Blast = { middle: new Vector3(), strength: 0 }

  /** Puts the elements of a mesh where the user has moved them and the explosion has pushed them. */
  function arrange(mesh: ElementMesh): void {
    mesh.place(shiftsOf(mesh))
  }

  function shiftsOf(mesh: ElementMesh): Float32Array | undefined {
    const { moves, count } = mesh.table
    if (!moves && !blast.strength) return
    const local = { ...blast, middle: mesh.node.worldToLocal(blast.middle.clone()) }
    const shifts = moves?.slice() ?? new Float32Array(count * 3)
    for (let i = 0; i < count; i++) shift(shifts, i, push(local, mesh.centre(i)))
    return shifts
  }

  /** Markers go with the elements that they are tied to. */
  function moveMarkers(next: Blast): void {
    const links = state.KV_LinkArray
    for (let i = 0; i < links.length; i += 5) {
      const marker = root.getObjectByName(String(links[i]))
      const centre = new Vector3(...(links.slice(i + 2, i + 5) as number[]))
      marker?.position.add(push(next, centre)).sub(push(blast, centre))
    }
  }

  extend(state, { KV_blowValue: 0, KV_LinkArray: [] })
  extend(commands, {
    Blow(value) {
      if (!rig.size || !models.meshes().length) return
      const next = { middle: rig.box.getCenter(new Vector3()), strength: (value * 100000) / rig.size }
      moveMarkers(next)
      blast = next
      state.KV_blowValue = value
      for (const mesh of models.meshes()) arrange(mesh)
      commands.ShowProcess()
    },

    SetElementOffset(keys, x, y, z) {
      for (const [mesh, ordinals] of models.select(keys)) {
        const { table } = mesh
        table.moves ??= new Float32Array(table.count * 3)
        for (const ordinal of ordinals) shift(table.moves, ordinal, { x, y, z })
        arrange(mesh)
      }
      commands.ShowProcess()
    },

    GetCenterById(key) {
      for (const [mesh, [ordinal]] of models.select(key)) {
        if (ordinal !== undefined) return mesh.node.localToWorld(mesh.centre(ordinal)).toArray()
      }
    },

    MarkerLinkElement(marker, key) {
      const centre = commands.GetCenterById(key)
      if (centre) state.KV_LinkArray.push(`ACT_${marker}`, key, ...centre)
    }
  })
}
