type Colour = [red: number, green: number, blue: number]

/** Creates a small image file from the colour of each pixel. The origin is the lower left corner. */
export function picture(width: number, height: number, colourAt: (x: number, y: number) => Colour): Uint8Array {
  const row = Math.ceil((width * 3) / 4) * 4
  const file = new DataView(new ArrayBuffer(54 + row * height))
  file.setUint16(0, 0x424d)
  file.setUint32(2, file.byteLength, true)
  file.setUint32(10, 54, true)
  file.setUint32(14, 40, true)
  file.setInt32(18, width, true)
  file.setInt32(22, height, true)
  file.setUint16(26, 1, true)
  file.setUint16(28, 24, true)
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const [red, green, blue] = colourAt(x, y)
      const at = 54 + y * row + x * 3
      file.setUint8(at, blue)
      file.setUint8(at + 1, green)
      file.setUint8(at + 2, red)
    }
  }
  return new Uint8Array(file.buffer)
}

/** Creates an image of brickwork. */
export const bricks = (): Uint8Array =>
  picture(256, 256, (x, y) => {
    const row = Math.floor(y / 32)
    const along = (x + (row % 2) * 32) % 64
    if (y % 32 < 3 || along < 3) return [206, 200, 190]
    const tone = ((row * 7 + Math.floor((x + (row % 2) * 32) / 64) * 13) % 5) * 7
    return [150 + tone, 82 + tone, 66 + tone]
  })

/**
 * Creates an image with a different colour in each corner, which shows its orientation: red and green at the bottom, blue and yellow at the
 * top.
 */
export const corners = (): Uint8Array =>
  picture(64, 64, (x, y) => (y < 32 ? (x < 32 ? [220, 0, 0] : [0, 160, 0]) : x < 32 ? [0, 0, 220] : [230, 200, 0]))
