/**
 * A hash table that finds elements by ID. The elements are numbered through all lists. Several can share an ID, because exporters split an
 * element by material.
 */
export class ElementIndex {
  readonly count: number
  private readonly ids: Uint32Array
  /** The slots of the hash table: an element's number plus 1, or 0 for an empty slot. Collisions use the next free slot. */
  private readonly places: Uint32Array

  constructor(lists: Uint32Array[]) {
    this.count = lists.reduce((sum, { length }) => sum + length, 0)
    this.ids = new Uint32Array(this.count)
    let count = 0
    for (const list of lists) {
      this.ids.set(list, count)
      count += list.length
    }
    this.places = new Uint32Array(2 ** Math.ceil(Math.log2(this.count * 2 + 1)))
    for (let n = 0; n < count; n++) {
      let place = this.start(this.ids[n] as number)
      while (this.places[place]) place = this.next(place)
      this.places[place] = n + 1
    }
  }

  /** Adds the numbers of all elements with this ID to `found`. */
  find(id: number, found: Set<number>): void {
    for (let place = this.start(id); this.places[place]; place = this.next(place)) {
      const n = (this.places[place] as number) - 1
      if (this.ids[n] === id) found.add(n)
    }
  }

  /** Multiplicative hashing: spreads consecutive IDs well, and also multiples of a number. */
  private start = (id: number): number => (Math.imul(id, 0x9e3779b1) >>> 7) & (this.places.length - 1)
  private next = (place: number): number => (place + 1) & (this.places.length - 1)
}
