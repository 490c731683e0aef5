import type { ColorRepresentation, Vector3 } from 'three'
import { LineMaterial, type LineMaterialParameters } from 'three/addons/lines/LineMaterial.js'
import { LineSegments2 } from 'three/addons/lines/LineSegments2.js'
import { LineSegmentsGeometry } from 'three/addons/lines/LineSegmentsGeometry.js'
import { countFrom, originOf } from '../origin'

/** Draws something over the model, whatever stands before it. */
export const overAll = { transparent: true, depthTest: false, depthWrite: false } as const

/** Straight lines, each between two points. They are as wide on a phone, with its many pixels a point, as on a desk. */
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
  // Nobody clicks a line.
  lines.raycast = () => {}
  return lines
}

/** The pieces of a line that runs through all points, from each to the next. */
export const through = (points: Vector3[]): Vector3[] => points.slice(1).flatMap((point, n) => [points[n] ?? point, point])
