import { type ColorRepresentation, DoubleSide, MeshBasicMaterial, type Object3D, type Vector3 } from 'three'
import { extend } from '../commands'
import type { Engine } from '../engine'
import { createTriangles } from '../triangles'
import { disposeObject } from '../viewer'
import { createDots } from './dots'
import { createLines, overAll, through } from './lines'

type Axis = 'x' | 'y' | 'z'

declare module '../commands' {
  /** Drawings over the model, in millimetres. One takes the place of the last of its kind. */
  interface Commands {
    DrawPoints(points: Vector3[]): void
    /** A line between the first two points, the next two, and so on. */
    DrawLineSegments(points: Vector3[]): void
    /** A dashed line along one axis, as far as two points lie apart there, from the place of the first. */
    DrawDashLineSegments(points: [Vector3, Vector3], colour: ColorRepresentation | undefined, axis: Axis): void
    DrawLineSegments1(points: Vector3[], name: string): void
    /** A line through all points and back to the first. */
    DrawLines(points: Vector3[]): void
    /** Translucent triangles, three points or nine numbers each. */
    DrawTrigs(points: Vector3[] | number[]): void
    /** Opaque triangles, nine numbers each. */
    DrawMesh(coordinates: number[]): void
  }
}

const DASH = 100
const GAP = 50
const LINE = 0xff00ff

/** Start and end of each dash between two values. */
export function dashes(from: number, to: number): [number, number][] {
  const [low, high] = from < to ? [from, to] : [to, from]
  const count = Math.ceil((high - low) / (DASH + GAP))
  return Array.from({ length: count }, (_, n) => {
    const start = low + n * (DASH + GAP)
    return [start, Math.min(start + DASH, high)]
  })
}

const isNumbers = (points: Vector3[] | number[]): points is number[] => typeof points[0] === 'number'

export function installDrawings({ commands, root }: Engine): void {
  function put(name: string, drawing: Object3D, order = 10): void {
    if (name) disposeObject(root.getObjectByName(name))
    drawing.name = name
    drawing.renderOrder = order
    root.add(drawing)
    commands.ShowProcess()
  }

  extend(commands, {
    DrawPoints: points => put('mypoint', createDots(points, { size: 12 })),
    DrawLineSegments: points => put('myline', createLines(points, LINE, overAll)),
    DrawDashLineSegments([from, to], colour = 0xff9900, axis) {
      const ends = dashes(from[axis], to[axis]).flat()
      const leg = createLines(
        ends.map(value => from.clone().setComponent('xyz'.indexOf(axis), value)),
        colour,
        overAll
      )
      leg.renderOrder = 10
      root.getObjectByName('myline')?.attach(leg)
    },
    DrawLineSegments1: (points, name) => put(name, createLines(through(points), LINE, overAll)),
    DrawLines: points => put('myline', createLines(through([...points, ...points.slice(0, 1)]), LINE, overAll)),
    DrawTrigs: points =>
      put(
        'mytrig',
        createTriangles(
          isNumbers(points) ? points : points.flatMap(point => point.toArray()),
          new MeshBasicMaterial({ color: 0x0000ff, opacity: 0.3, side: DoubleSide, ...overAll })
        ),
        19
      ),
    DrawMesh(coordinates) {
      put('', createTriangles(coordinates, new MeshBasicMaterial({ color: 0x0000ff, ...overAll })))
    }
  })
}
