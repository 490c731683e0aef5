import type { ColorRepresentation, Vector3 } from 'three'
import { LineMaterial, type LineMaterialParameters } from 'three/addons/lines/LineMaterial.js'
import { LineSegments2 } from 'three/addons/lines/LineSegments2.js'
import { LineSegmentsGeometry } from 'three/addons/lines/LineSegmentsGeometry.js'
import { countFrom, originOf } from '../origin'

/** Renders a material on top of the model, even behind other elements. */
export const overAll = { transparent: true, depthTest: false, depthWrite: false } as const

/** Creates separate lines between two points each. Their width in CSS pixels is the same on all screens. */
export function createLines(points: Vector3[], color: ColorRepresentation, look: LineMaterialParameters = {}): LineSegments2 {
  const geometry = new LineSegmentsGeometry()
  const count = Math.floor(points.length / 2)
  const coordinates = points.slice(0, count * 2).flatMap(point => point.toArray())
  const origin = originOf(coordinates)
  if (count) geometry.setPositions(countFrom(origin, coordinates))
  geometry.instanceCount = count
  const lines = linesOf(geometry, color, look)
  lines.position.set(...origin)
  return lines
}

export function linesOf(geometry: LineSegmentsGeometry, color: ColorRepresentation, look: LineMaterialParameters): LineSegments2 {
  const lines = new LineSegments2(geometry, new LineMaterial({ color, linewidth: 2, ...look }))
  // Lines can't be clicked.
  lines.raycast = () => {}
  return lines
}

/** Returns the segments of a line through all points. */
export const through = (points: Vector3[]): Vector3[] => points.slice(1).flatMap((point, n) => [points[n] ?? point, point])
