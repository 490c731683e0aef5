/** Sorts the ordinals along a space-filling curve, so that neighbours in space are near each other in the list. */
export function sortByPlace(boxes: Float32Array): Uint32Array {
  const places = new Uint32Array(boxes.length / 6)
  for (let axis = 0; axis < 3; axis++) {
    const [low, high] = rangeOf(boxes, axis)
    const scale = 1023 / (high - low || 1)
    for (let n = 0; n < places.length; n++) {
      const middle = ((boxes[n * 6 + axis] as number) + (boxes[n * 6 + 3 + axis] as number)) / 2
      places[n] = (places[n] as number) | (spread((middle - low) * scale) << axis)
    }
  }
  // Numbers are sorted natively if each contains both the place and the ordinal.
  const keys = new Float64Array(places.length)
  for (let n = 0; n < keys.length; n++) keys[n] = (places[n] as number) * 2 ** 22 + n
  keys.sort()
  for (let n = 0; n < keys.length; n++) places[n] = (keys[n] as number) % 2 ** 22
  return places
}

/** Returns the lowest and the highest coordinate along an axis. The boxes of elements without triangles are infinite. */
function rangeOf(boxes: Float32Array, axis: number): [low: number, high: number] {
  let low = Infinity
  let high = -Infinity
  for (let i = axis; i < boxes.length; i += 3) {
    const at = boxes[i] as number
    if (at < low && at !== -Infinity) low = at
    if (at > high && at !== Infinity) high = at
  }
  return [low, high]
}

/** Inserts two zero bits after each of the lowest ten bits. */
function spread(number: number): number {
  let bits = number & 1023
  bits = (bits | (bits << 16)) & 0x030000ff
  bits = (bits | (bits << 8)) & 0x0300f00f
  bits = (bits | (bits << 4)) & 0x030c30c3
  return (bits | (bits << 2)) & 0x09249249
}
