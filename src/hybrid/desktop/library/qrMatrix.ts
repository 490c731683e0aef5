/** QR codes, for texts of up to 2300 bytes. They can still be read when a seventh of them is dirty. */

/** By the version, from 1 on: check bytes of a block, and blocks. */
const checks = [
  ...[10, 16, 26, 18, 24, 16, 18, 22, 22, 26, 30, 22, 22, 24, 24, 28, 28, 26, 26, 26],
  ...[26, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28, 28]
]
/**
 * Both lists are read at `version - 1`. Version 7 has 18 * 4 = 72 check bytes among its 196, which
 * leaves 124 for data.
 */
const blocks = [
  ...[1, 1, 1, 2, 2, 4, 4, 4, 5, 5, 5, 8, 9, 9, 10, 10, 11, 13, 14, 16],
  ...[17, 17, 18, 20, 21, 23, 25, 26, 28, 29, 31, 33, 35, 37, 38, 40, 43, 45, 47, 49]
]

/** Where the small squares stand, along either side. */
function marksOf(version: number): number[] {
  if (version === 1) return []
  const count = Math.floor(version / 7) + 2
  // The marks are counted back from the last one, at `version * 4 + 10`, so that an uneven gap
  // falls after the first. Version 7 has a step of 16: 6, 22 and 38.
  const step = version === 32 ? 26 : Math.ceil((version * 4 + 4) / (count * 2 - 2)) * 2
  return [6, ...Array.from({ length: count - 1 }, (_, turn) => version * 4 + 10 - (count - 2 - turn) * step)]
}

/** Bytes that a version has room for, check bytes included. */
function roomOf(version: number): number {
  const marks = marksOf(version).length
  // Takes the fixed patterns off the area. Version 1 keeps 208 modules, so 26 bytes; version 7
  // keeps 1744 - 140 - 36 = 1568, so 196.
  const modules = (16 * version + 128) * version + 64 - (marks ? (25 * marks - 10) * marks - 55 : 0) - (version > 6 ? 36 : 0)
  return Math.floor(modules / 8)
}

/** Multiplies in the field of 256 that the check bytes are counted in. */
function times(a: number, b: number): number {
  let product = 0
  // Adds `a` for each set bit of `b`, from the highest. What overflows 8 bits is folded back: 0x80
  // times 2 gives 0x100 ^ 0x11d = 0x1d.
  for (let bit = 7; bit >= 0; bit--) product = (product << 1) ^ ((product >>> 7) * 0x11d) ^ (((b >>> bit) & 1) * a)
  return product
}

function checkBytes(data: readonly number[], count: number): number[] {
  // Becomes the product of (x - root) for the roots 1, 2, 4 and so on, highest power first and
  // without its leading 1: [3, 2] for two check bytes.
  let divisor = [...new Array<number>(count - 1).fill(0), 1]
  for (let turn = 0, root = 1; turn < count; turn++, root = times(root, 2)) {
    const old = divisor
    divisor = old.map((part, place) => times(part, root) ^ (old[place + 1] ?? 0))
  }
  let rest = new Array<number>(count).fill(0)
  for (const byte of data) {
    const factor = byte ^ (rest[0] as number)
    rest = [...rest.slice(1), 0].map((part, place) => part ^ times(divisor[place] as number, factor))
  }
  return rest
}

/** The bytes of a text with their check bytes, in the order in which they are drawn. */
function codewords(text: string): { version: number; bytes: number[] } {
  const content = [...new TextEncoder().encode(text)]
  const lengthBits = (version: number) => (version < 10 ? 8 : 16)
  const capacity = (version: number) => roomOf(version) - (checks[version - 1] as number) * (blocks[version - 1] as number)
  let version = 1
  // The length field grows at version 10, so the need is worked out for each version. Version 1
  // has 16 data bytes, enough for a text of 14. The limit is tested first, as the tables end at
  // 40.
  while (version <= 40 && 4 + lengthBits(version) + content.length * 8 > capacity(version) * 8) version++
  if (version > 40) throw new RangeError('Too long for a code')

  const bits = ['0100', content.length.toString(2).padStart(lengthBits(version), '0')]
  for (const byte of content) bits.push(byte.toString(2).padStart(8, '0'))
  const size = capacity(version)
  // The header takes 12 or 20 bits, so the four zeros complete a byte: "A" becomes 0x40, 0x14,
  // 0x10.
  const whole = `${bits.join('')}0000`.slice(0, size * 8)
  const data = (whole.padEnd(Math.ceil(whole.length / 8) * 8, '0').match(/.{8}/g) ?? []).map(byte => Number.parseInt(byte, 2))
  for (let filler = 0xec; data.length < size; filler ^= 0xec ^ 0x11) data.push(filler)

  // The last blocks are a byte longer.
  const count = blocks[version - 1] as number
  const short = Math.floor(size / count)
  const parts = Array.from({ length: count }, (_, turn) => {
    // Moves on by one more byte for each longer block before this one. Version 8 splits 154 bytes
    // into 38, 38, 39 and 39, from 0, 38, 76 and 115.
    const from = turn * short + Math.max(0, turn - (count - (size % count)))
    return data.slice(from, from + short + (turn >= count - (size % count) ? 1 : 0))
  })
  // Takes the first byte of each list, then the second, and so on, which spreads a dirty spot over
  // several blocks. Shorter lists add nothing at the last place.
  const inTurn = (lists: number[][]) =>
    Array.from({ length: Math.max(...lists.map(list => list.length)) }, (_, place) => lists.flatMap(list => list[place] ?? [])).flat()
  return { version, bytes: [...inTurn(parts), ...inTurn(parts.map(part => checkBytes(part, checks[version - 1] as number)))] }
}

/** What follows from some bits, so that a misread one shows. */
function guarded(value: number, divisor: number, length: number): number {
  let rest = value
  for (let turn = 0; turn < length; turn++) rest = (rest << 1) ^ ((rest >>> (length - 1)) * divisor)
  return (value << length) | rest
}

/**
 * `format` writes the index of the mask into the code, where readers look it up, so the order must
 * stay.
 */
const masks: ((x: number, y: number) => boolean)[] = [
  (x, y) => (x + y) % 2 === 0,
  (_, y) => y % 2 === 0,
  x => x % 3 === 0,
  (x, y) => (x + y) % 3 === 0,
  (x, y) => (Math.floor(x / 3) + Math.floor(y / 2)) % 2 === 0,
  (x, y) => ((x * y) % 2) + ((x * y) % 3) === 0,
  (x, y) => (((x * y) % 2) + ((x * y) % 3)) % 2 === 0,
  (x, y) => (((x + y) % 2) + ((x * y) % 3)) % 2 === 0
]

/** Rows of the code, dark where true. */
export function qrMatrix(text: string): boolean[][] {
  const { version, bytes } = codewords(text)
  const size = version * 4 + 17
  // `undefined` means that no pattern has claimed the module; `free` is collected by that.
  const rows = Array.from({ length: size }, () => new Array<boolean | undefined>(size).fill(undefined))
  const set = (x: number, y: number, dark: boolean): void => {
    const row = rows[y]
    // The squares in the corners reach one module past the edge. Without the check of `x`, the row
    // would grow.
    if (row && x >= 0 && x < size) row[x] = dark
  }
  const bit = (value: number, place: number): boolean => ((value >>> place) & 1) === 1

  for (let at = 0; at < size; at++) {
    set(6, at, at % 2 === 0)
    set(at, 6, at % 2 === 0)
  }
  const square = (x: number, y: number, reach: number, isDark: (ring: number) => boolean): void => {
    for (let dy = -reach; dy <= reach; dy++)
      for (let dx = -reach; dx <= reach; dx++) set(x + dx, y + dy, isDark(Math.max(Math.abs(dx), Math.abs(dy))))
  }
  for (const [x, y] of [
    [3, 3],
    [size - 4, 3],
    [3, size - 4]
  ] as const)
    square(x, y, 4, ring => ring !== 2 && ring !== 4)
  const marks = marksOf(version)
  const last = marks.length - 1
  for (const [i, x] of marks.entries())
    for (const [j, y] of marks.entries()) {
      const isCorner = (i === 0 && (j === 0 || j === last)) || (i === last && j === 0)
      if (!isCorner) square(x, y, 2, ring => ring !== 1)
    }

  const format = (mask: number): void => {
    // Mask 1 becomes 0x537, and 0x5125 after the XOR, which also keeps mask 0 from giving fifteen
    // light modules.
    const bits = guarded(mask, 0x537, 10) ^ 0x5412
    for (let i = 0; i < 15; i++) {
      const dark = bit(bits, i)
      if (i < 8) {
        set(8, i < 6 ? i : i + 1, dark)
        set(size - 1 - i, 8, dark)
      } else {
        set(i === 8 ? 7 : 14 - i, 8, dark)
        set(8, size - 15 + i, dark)
      }
    }
    set(8, size - 8, true)
  }
  // Claims the places of the format bits before `free` is collected. `draw` overwrites them for
  // its mask.
  format(0)
  if (version > 6) {
    const bits = guarded(version, 0x1f25, 12)
    for (let i = 0; i < 18; i++) {
      const [near, far] = [Math.floor(i / 3), size - 11 + (i % 3)]
      set(far, near, bit(bits, i))
      set(near, far, bit(bits, i))
    }
  }

  // What is free takes the bytes, up and down in strips of two.
  const free: [x: number, y: number][] = []
  for (let right = size - 1; right > 0; right -= 2) {
    // Column 6 is taken by the alternating line, so the strips to its left shift by one.
    if (right === 6) right = 5
    for (let turn = 0; turn < size; turn++) {
      const y = (right + 1) & 2 ? turn : size - 1 - turn
      for (const x of [right, right - 1]) if (rows[y]?.[x] === undefined) free.push([x, y])
    }
  }
  const draw = (mask: number): void => {
    format(mask)
    // Bytes go in from their highest bit: place 10 takes bit 5 of byte 1. Places left over after
    // the last byte count as 0.
    for (const [i, [x, y]] of free.entries()) set(x, y, bit(bytes[i >> 3] ?? 0, 7 - (i & 7)) !== masks[mask]?.(x, y))
  }

  /** Modules like their neighbours: areas of one colour are hard to read. */
  const sameness = (): number => {
    let count = 0
    for (const [y, row] of rows.entries())
      for (const [x, dark] of row.entries()) count += Number(dark === row[x + 1]) + Number(dark === rows[y + 1]?.[x])
    return count
  }
  const best = masks
    .map((_, mask) => {
      draw(mask)
      return { mask, count: sameness() }
    })
    .reduce((one, other) => (other.count < one.count ? other : one))
  // The trials leave the last mask drawn. On a tie, the lower index has won.
  draw(best.mask)
  return rows as boolean[][]
}
