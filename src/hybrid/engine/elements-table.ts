import { DataTexture, FloatType, UnsignedByteType } from 'three'

const WHITE = 0xffffffff

/** Packs a colour for the lists below. Values outside 0 to 255 wrap around. */
export const rgba = (red: number, green: number, blue: number, alpha = 255): number =>
  ((red & 255) | ((green & 255) << 8) | ((blue & 255) << 16) | (alpha << 24)) >>> 0

/**
 * The appearance and position of the elements in one mesh, as the user has changed them. The shader reads them by the element's ordinal, so
 * colouring, hiding or moving thousands of elements updates a few kilobytes and no geometry. Write to the lists, then call `commit`.
 */
export class ElementTable {
  /** Overlay colour of each element. White keeps the element's own colour; with an opacity below 255 it is translucent. */
  readonly paint: Uint32Array
  readonly hidden: Uint8Array
  /** Elements that the filter hides, regardless of `hidden`. */
  readonly filtered: Uint8Array
  /** The user's moves, three numbers for each element; `undefined` until an element is moved. */
  moves?: Float32Array

  /** Number of opaque and of translucent elements that are rendered. */
  solid = 0
  clear = 0

  /** The lists as a texture for the shader, with 256 elements in a row. Triangles without an element read the entry after the last one. */
  readonly looks: DataTexture
  places?: DataTexture
  private readonly shown: Uint32Array
  /** Whether there were changes since the last reset. */
  private written = false

  constructor(
    readonly count: number,
    /** Whether the element's own colour is translucent. */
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

  /** Applies changes of the lists, for some elements or for all. */
  commit(ordinals?: Iterable<number>): void {
    if (ordinals) for (const i of ordinals) this.show(i)
    else for (let i = 0; i < this.count; i++) this.show(i)
    this.written = true
    this.looks.needsUpdate = true
  }

  /** Resets colours, opacities and hidden elements. Returns whether there was anything to reset. */
  reset(): boolean {
    if (!this.written) return false
    this.paint.fill(WHITE)
    this.hidden.fill(0)
    this.commit()
    this.written = false
    return true
  }

  /** Hides these elements and no others. */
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

  shows = (i: number): boolean => this.shown[i] !== HIDDEN

  /** Sets where the elements are rendered: three numbers each, relative to their original positions. */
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

/** The shader's value for a hidden element */
const HIDDEN = 0
/** Transparent black would be read as hidden, so it gets an invisible trace of red. */
const CLEAR = 1
/** Colours from this value on are opaque. */
export const OPAQUE = 0xff000000
/** White and almost opaque: marks an element whose own colour is translucent, which must be rendered after the opaque ones. */
const GLASS = 0xfeffffff
