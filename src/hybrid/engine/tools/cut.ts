import { Box3, Plane, Vector3 } from 'three'

/** How much of a box is cut off at each side, as a share of its size. Sides without a share stay just outside the box. */
export type Cut = { [Side in 'x-min' | 'x-max' | 'y-min' | 'y-max' | 'z-min' | 'z-max']?: number }

/**
 * Returns the remaining part of a box. Without a cut, it is a millimetre larger on each side. If opposite sides pass each other, nothing
 * remains.
 */
export function cutBox(box: Box3, cut: Cut): Box3 {
  const { min, max } = box.clone().expandByScalar(1)
  const size = max.clone().sub(min)
  return new Box3(
    new Vector3(cut['x-min'], cut['y-min'], cut['z-min']).multiply(size).add(min),
    new Vector3(cut['x-max'], cut['y-max'], cut['z-max']).multiply(size).negate().add(max)
  )
}

/** Returns the clipping planes around a box. */
export const planesOf = ({ min, max }: Box3): Plane[] => [
  new Plane(new Vector3(1, 0, 0), -min.x),
  new Plane(new Vector3(-1, 0, 0), max.x),
  new Plane(new Vector3(0, 1, 0), -min.y),
  new Plane(new Vector3(0, -1, 0), max.y),
  new Plane(new Vector3(0, 0, 1), -min.z),
  new Plane(new Vector3(0, 0, -1), max.z)
]
