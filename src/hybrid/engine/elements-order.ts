/** Sorts the ordinals along a space-filling curve, so that neighbours in space are near each other in the list. */
export function sortByPlace(boxes: Float32Array): Uint32Array {
  const count = boxes.length / 6
  const low = [Infinity, Infinity, Infinity]
  const high = [-Infinity, -Infinity, -Infinity]
  for (let i = 0; i < boxes.length; i++) {
    const axis = i % 3
    const at = boxes[i] as number
    if (Math.abs(at) === Infinity) continue
    if (at < (low[axis] as number)) low[axis] = at
    if (at > (high[axis] as number)) high[axis] = at
  }
  const keys = new Float64Array(count)
  for (let n = 0; n < count; n++) {
    let place = 0
    for (let axis = 0; axis < 3; axis++) {
      const middle = ((boxes[n * 6 + axis] as number) + (boxes[n * 6 + 3 + axis] as number)) / 2
      const from = low[axis] as number
      place |= spread(((middle - from) / ((high[axis] as number) - from || 1)) * 1023) << axis
    }
    keys[n] = place * 2 ** 22 + n
  }
  return Uint32Array.from(keys.sort(), key => key % 2 ** 22)
}

/** Inserts two zero bits after each of the lowest ten bits. */
function spread(number: number): number {
  let bits = number & 1023
  bits = (bits | (bits << 16)) & 0x030000ff
  bits = (bits | (bits << 8)) & 0x0300f00f
  bits = (bits | (bits << 4)) & 0x030c30c3
  return (bits | (bits << 2)) & 0x09249249
}
