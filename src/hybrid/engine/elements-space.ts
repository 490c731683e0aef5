import { Box3 } from 'three'
import { sortByPlace } from './elements-order'

/** Number of neighbours that share a bounding box, so that a search can skip most elements. */
const GROUP = 32

/** A spatial index of the elements in a mesh. */
export class ElementSpace {
  /** Bounding box of all elements. */
  readonly extent = new Box3()
  /** Current bounding box of each element: smallest x, y, z, then largest x, y, z. */
  private now: Float32Array
  private readonly groups: Float32Array

  constructor(
    /** The original bounding boxes, in the same format. */
    private readonly rest: Float32Array,
    private readonly order = sortByPlace(rest)
  ) {
    this.now = rest
    this.groups = new Float32Array(Math.ceil(order.length / GROUP) * 6)
    this.bound()
  }

  /** Moves the elements by three numbers each, relative to their original positions. Without `shifts`, all return there. */
  move(shifts: Float32Array | undefined): void {
    this.now = shifts ? this.rest.map((at, i) => at + (shifts[Math.floor(i / 6) * 3 + (i % 3)] as number)) : this.rest
    this.bound()
  }

  box = (ordinal: number, target = new Box3()): Box3 => read(this.now, ordinal, target)

  /** Returns the bounding box of an element's original position. */
  restingBox = (ordinal: number): Box3 => read(this.rest, ordinal, new Box3())

  /** Calls `found` for every element whose bounding box passes `test`. A box that contains a matching box must pass, too. */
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
