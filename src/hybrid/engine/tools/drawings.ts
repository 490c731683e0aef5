import { type ColorRepresentation, DoubleSide, MeshBasicMaterial, type Object3D, type Vector3 } from 'three'
import { extend } from '../commands'
import type { Engine } from '../engine'
import { createTriangles } from '../triangles'
import { disposeObject } from '../viewer'
import { createDots } from './dots'
import { createLines, overAll, through } from './lines'

type Axis = 'x' | 'y' | 'z'

declare module '../commands' {
  /** Drawings on top of the model, in millimetres. Each replaces the previous one of the same kind. */
  interface Commands {
    DrawPoints(points: Vector3[]): void
    /** Draws separate lines, each between two successive points. */
    DrawLineSegments(points: Vector3[]): void
    /** Draws a dashed line from the first point along one axis, as long as the distance of the two points on that axis. */
    DrawDashLineSegments(points: [Vector3, Vector3], colour: ColorRepresentation | undefined, axis: Axis): void
    DrawLineSegments1(points: Vector3[], name: string): void
    /** Draws a closed line through all points. */
    DrawLines(points: Vector3[]): void
    /** Draws translucent triangles from three points or nine numbers each. */
    DrawTrigs(points: Vector3[] | number[]): void
    /** Draws opaque triangles from nine numbers each. */
    DrawMesh(coordinates: number[]): void
  }
}

const DASH = 100
const GAP = 50
/** Longer lines have longer dashes. Two models may be thousands of kilometres apart, and millions of dashes would exhaust the memory. */
const MOST = 5000
const LINE = 0xff00ff

/** Returns the start and end of each dash between two values. */
export function dashes(from: number, to: number): [number, number][] {
  const [low, high] = from < to ? [from, to] : [to, from]
  const scale = Math.max(1, (high - low) / (DASH + GAP) / MOST)
  const step = (DASH + GAP) * scale
  return Array.from({ length: Math.ceil((high - low) / step) }, (_, n) => {
    const start = low + n * step
    return [start, Math.min(start + DASH * scale, high)]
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
