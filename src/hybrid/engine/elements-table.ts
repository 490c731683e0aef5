import { DataTexture, FloatType, UnsignedByteType } from 'three'

const WHITE = 0xffffffff

/** A colour as the lists below hold it. The values come from pages, and wrap around as bytes do. */
export const rgba = (red: number, green: number, blue: number, alpha = 255): number =>
  ((red & 255) | ((green & 255) << 8) | ((blue & 255) << 16) | (alpha << 24)) >>> 0

/**
 * What the user has done to the elements of one mesh. The shader looks it up by the element's ordinal, so that colouring,
 * hiding or moving thousands of elements changes a few kilobytes and no geometry. Write the lists, then `commit`.
 */
export class ElementTable {
  /** Colour laid over each element. White leaves the element's own colour, which an opacity below 255 makes translucent. */
  readonly paint: Uint32Array
  readonly hidden: Uint8Array
  /** Elements that a filter leaves out, whatever else shows or hides them. */
  readonly filtered: Uint8Array
  /** How far the user has moved each element, three numbers each; none while nothing has been moved. */
  moves?: Float32Array

  /** How many elements are drawn opaque, and how many translucent. */
  solid = 0
  clear = 0

  /** The lists as the shader reads them, 256 elements a row. Triangles without element read the place after the last. */
  readonly looks: DataTexture
  places?: DataTexture
  private readonly shown: Uint32Array
  /** Whether anything has been written since the last reset. */
  private written = false

  constructor(
    readonly count: number,
    /** Whether the element's own colour lets something through. */
    readonly glass: Uint8Array = new Uint8Array(count)
  ) {
    this.paint = new Uint32Array(count).fill(WHITE)
    this.hidden = new Uint8Array(count)
    this.filtered = new Uint8Array(count)
    const height = Math.ceil((count + 1) / 256)
    this.shown = new Uint32Array(256 * height).fill(WHITE)
    this.looks = new DataTexture(new Uint8Array(this.shown.buffer), 256, height, undefined, UnsignedByteType)
    for (let i = 0; i < count; i++) {
      if (!glass[i]) continue
      this.shown[i] = GLASS
      this.clear++
    }
    this.solid = count - this.clear
    this.looks.needsUpdate = true
  }

  /** Shows what has been written for some elements, or for all. */
  commit(ordinals?: Iterable<number>): void {
    if (ordinals) for (const i of ordinals) this.show(i)
    else for (let i = 0; i < this.count; i++) this.show(i)
    this.written = true
    this.looks.needsUpdate = true
  }

  /** Takes back colours, opacities and hiding. Answers whether there was anything to take back. */
  reset(): boolean {
    if (!this.written) return false
    this.paint.fill(WHITE)
    this.hidden.fill(0)
    this.commit()
    this.written = false
    return true
  }

  /** Leaves out these elements, and no others. */
  filter(ordinals: Uint32Array | undefined): void {
    if (!ordinals && !this.filtered.includes(1)) return
    this.filtered.fill(0)
    for (const i of ordinals ?? []) this.filtered[i] = 1
    this.commit()
  }

  private show(i: number): void {
    const before = this.shown[i] as number
    const now = this.look(i)
    if (now === before) return
    this.tally(before, -1)
    this.tally(now, 1)
    this.shown[i] = now
  }

  private tally(look: number, by: 1 | -1): void {
    if (look >= OPAQUE) this.solid += by
    else if (look) this.clear += by
  }

  private look(i: number): number {
    if (this.hidden[i] || this.filtered[i]) return HIDDEN
    if (this.paint[i] === WHITE) return this.glass[i] ? GLASS : WHITE
    return this.paint[i] || CLEAR
  }

  /** Whether the element can be seen. */
  shows = (i: number): boolean => this.shown[i] !== HIDDEN

  /** Where each element is drawn, as a shift from where its file puts it, three numbers each. */
  place(shifts: Float32Array | undefined): void {
    if (!shifts) {
      this.places?.dispose()
      this.places = undefined
      return
    }
    const { height } = this.looks.image
    this.places ??= new DataTexture(new Float32Array(1024 * height), 256, height, undefined, FloatType)
    const places = this.places.image.data as Float32Array
    for (let i = 0; i < this.count; i++) places.set(shifts.subarray(i * 3, i * 3 + 3), i * 4)
    this.places.needsUpdate = true
  }

  dispose(): void {
    this.looks.dispose()
    this.places?.dispose()
  }
}

/** The shader's value for a hidden element. */
const HIDDEN = 0
/** Clear black would read as hidden, so it gets a trace of red that nobody can see. */
const CLEAR = 1
/** Colours from here on let nothing through. */
export const OPAQUE = 0xff000000
/** White and all but opaque: an element whose own colour is translucent, to be drawn after the opaque ones. */
const GLASS = 0xfeffffff
