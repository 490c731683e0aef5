import { DataTexture, FloatType, UnsignedByteType } from 'three'

export const WHITE = 0xffffffff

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

  /** Whether anything opaque, and anything translucent, is left to draw. */
  hasSolid = true
  hasGlass = false

  /** The lists as the shader reads them, 256 elements a row. Triangles without element read the place after the last. */
  readonly looks: DataTexture
  places?: DataTexture

  constructor(
    readonly count: number,
    /** Whether the element's own colour lets something through. */
    readonly glass: Uint8Array = new Uint8Array(count)
  ) {
    this.paint = new Uint32Array(count).fill(WHITE)
    this.hidden = new Uint8Array(count)
    this.filtered = new Uint8Array(count)
    const height = Math.ceil((count + 1) / 256)
    this.looks = new DataTexture(new Uint8Array(1024 * height).fill(255), 256, height, undefined, UnsignedByteType)
    this.commit()
  }

  commit(): void {
    const looks = new Uint32Array((this.looks.image.data as Uint8Array).buffer)
    this.hasSolid = this.hasGlass = false
    for (let i = 0; i < this.count; i++) {
      const look = this.look(i)
      looks[i] = look
      if (look >= OPAQUE) this.hasSolid = true
      else if (look) this.hasGlass = true
    }
    this.looks.needsUpdate = true
  }

  private look(i: number): number {
    if (this.hidden[i] || this.filtered[i]) return HIDDEN
    if (this.paint[i] === WHITE) return this.glass[i] ? GLASS : WHITE
    return this.paint[i] || CLEAR
  }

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

/** What the shader reads of an element that isn't drawn. */
const HIDDEN = 0
/** Clear black would read as hidden, so it gets a trace of red that nobody can see. */
const CLEAR = 1
/** Colours from here on let nothing through. */
export const OPAQUE = 0xff000000
/** White and all but opaque: an element whose own colour is translucent, to be drawn after the opaque ones. */
const GLASS = 0xfeffffff
