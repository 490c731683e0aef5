import { Vector3, type Vector3Like } from 'three'
import { extend } from './commands'
import type { ElementMesh } from './elements-mesh'
import type { Engine } from './engine'

declare module './commands' {
  interface Commands {
    /**
     * Explodes the view: moves every element away from the centre of the scene, in proportion to its distance. 0 restores the positions.
     */
    Blow(value: number): void
    /** Moves elements by the given distances in millimetres, in addition to earlier moves. */
    SetElementOffset(keys: string, x: number, y: number, z: number): void
    /** Returns the centre [x, y, z] of an element without the exploded view. */
    GetCenterById(key: string): [number, number, number] | undefined
    /** Links a marker to an element, so that it moves with the element in the exploded view. */
    MarkerLinkElement(marker: string, key: string): void
  }
  interface State {
    KV_blowValue: number
    /** Links between markers and elements, five values each: node name, element key, and the element's centre at that time. */
    KV_LinkArray: (string | number)[]
  }
}

/** The centre of the exploded view, and the factor for the distances from it. */
interface Blast {
  middle: Vector3
  strength: number
}

const push = ({ middle, strength }: Blast, centre: Vector3): Vector3 => centre.clone().sub(middle).multiplyScalar(strength)

/** Adds an offset to an element's entry in a list of three numbers each. */
function shift(list: Float32Array, ordinal: number, by: Vector3Like): void {
  sum
    .fromArray(list, ordinal * 3)
    .add(by)
    .toArray(list, ordinal * 3)
}
const sum = new Vector3()

export function installExplode({ commands, state, models, rig, root }: Engine): void {
  let blast: Blast = { middle: new Vector3(), strength: 0 }

  /** Applies the user's moves and the exploded view to the elements of a mesh. */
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

  function arrangeAll(): void {
    for (const mesh of models.meshes()) arrange(mesh)
    models.dispatchEvent({ type: 'moved' })
    commands.ShowProcess()
  }
  // A model that is opened later joins the exploded view.
  models.addEventListener('loaded', arrangeAll)

  /** Moves markers with their linked elements. */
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
      if (value && !(rig.size && models.meshes().length)) return
      const next = { middle: rig.box.getCenter(new Vector3()), strength: value && (value * 100000) / rig.size }
      moveMarkers(next)
      blast = next
      state.KV_blowValue = value
      arrangeAll()
    },

    SetElementOffset(keys, x, y, z) {
      for (const [mesh, ordinals] of models.select(keys)) {
        const { table } = mesh
        table.moves ??= new Float32Array(table.count * 3)
        for (const ordinal of ordinals) shift(table.moves, ordinal, { x, y, z })
        arrange(mesh)
      }
      models.dispatchEvent({ type: 'moved' })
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
