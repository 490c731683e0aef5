import { Box3 } from 'three'
import { sortByPlace } from './elements-order'

/** So many neighbours share a box, so that a search passes over most elements without looking at them. */
const GROUP = 32

/** Where the elements of a mesh stand within it, and which of them are in some place. */
export class ElementSpace {
  /** Around all of them. */
  readonly extent = new Box3()
  /** Smallest x, y, z, largest x, y, z of each element, where it stands now. */
  private now: Float32Array
  private readonly groups: Float32Array

  constructor(
    /** The same where their file puts them. */
    private readonly rest: Float32Array,
    private readonly order = sortByPlace(rest)
  ) {
    this.now = rest
    this.groups = new Float32Array(Math.ceil(order.length / GROUP) * 6)
    this.bound()
  }

  /** Moves each element away from where its file puts it, three numbers each; without them all come back. */
  move(shifts: Float32Array | undefined): void {
    this.now = shifts ? this.rest.map((at, i) => at + (shifts[Math.floor(i / 6) * 3 + (i % 3)] as number)) : this.rest
    this.bound()
  }

  box = (ordinal: number, target = new Box3()): Box3 => read(this.now, ordinal, target)

  /** The same where its file puts it. */
  restingBox = (ordinal: number): Box3 => read(this.rest, ordinal, new Box3())

  /** Calls `found` for every element whose box passes a test that also the boxes around it pass. */
  search(test: (box: Box3) => boolean, found: (ordinal: number) => void): void {
    if (!test(this.extent)) return
    const box = new Box3()
    for (let group = 0; group * GROUP < this.order.length; group++) {
      if (!test(read(this.groups, group, box))) continue
      for (const ordinal of this.order.subarray(group * GROUP, (group + 1) * GROUP)) if (test(this.box(ordinal, box))) found(ordinal)
    }
  }

  private bound(): void {
    const { now, order, groups, extent } = this
    extent.makeEmpty()
    const box = new Box3()
    for (let group = 0; group * GROUP < order.length; group++) {
      for (let axis = 0; axis < 3; axis++) {
        let low = Infinity
        let high = -Infinity
        for (let n = group * GROUP; n < order.length && n < (group + 1) * GROUP; n++) {
          const at = (order[n] as number) * 6 + axis
          if ((now[at] as number) < low) low = now[at] as number
          if ((now[at + 3] as number) > high) high = now[at + 3] as number
        }
        groups[group * 6 + axis] = low
        groups[group * 6 + 3 + axis] = high
      }
      extent.union(read(groups, group, box))
    }
  }
}

function read(boxes: Float32Array, n: number, target: Box3): Box3 {
  target.min.fromArray(boxes, n * 6)
  target.max.fromArray(boxes, n * 6 + 3)
  return target
}
