/*
 * Draws the axis grids of models as one group per storey, together with boxes where axes cross.
 * Groups and boxes go into the shared `grids` node, while the boxes are also listed in
 * `state.KV_CrossPoints`, through which they are shown and hidden. Lines and circles are added at
 * once, but names follow asynchronously when the font has arrived. Each drawn model registers an
 * undo step that takes its nodes out again.
 */
import { BoxGeometry, DoubleSide, Group, Mesh, MeshBasicMaterial, type Object3D, ShapeGeometry, Vector3 } from 'three'
import { type Font, FontLoader } from 'three/addons/loaders/FontLoader.js'
import { extend } from '../commands'
import type { Engine } from '../engine'
import type { Grid } from '../package'
import { disposeObject } from '../viewer'
import { createLines, through } from './lines'

declare module '../commands' {
  interface Commands {
    /** Draws the axis grids of a model, one for each storey. They are hidden until `ShowGrid`. */
    DrawGridLine(tag: string): void
    /** Draws an axis below a node, with its name in a circle at the start. */
    AddGridLine(start: Vector3, end: Vector3, name: string, parent: Object3D): void
    /** Draws the grids of a model and returns their names. */
    GetGridList(tag: string): string[]
    /** Shows or hides a grid ("tag0_1F") and the intersections of all grids. */
    ShowGrid(name: string, visible: boolean): void
  }
  interface State {
    /** The intersections of axes. */
    KV_CrossPoints: Object3D[]
  }
}

const GREEN = 0x00ff00
const RADIUS = 1000
const LETTER = 900
const CROSSING = 300

export function installGrids({ commands, state, grids, models, signal }: Engine): void {
  // Holds the promise rather than the font, so that axes drawn while it is loading share one
  // request.
  let font: Promise<Font> | undefined

  async function write(name: string, at: Vector3, parent: Object3D): Promise<void> {
    font ??= new FontLoader().loadAsync(`${state.jsPath}helvetiker_regular.typeface.json`)
    const shape = new ShapeGeometry((await font).generateShapes(name, LETTER))
    shape.computeBoundingBox()
    const width = shape.boundingBox?.getSize(new Vector3()).x ?? 0
    const word = new Mesh(
      shape.translate(-width / 2, -LETTER / 2, 0),
      new MeshBasicMaterial({ color: GREEN, side: DoubleSide, transparent: true })
    )
    word.name = 'word'
    word.position.copy(at)
    // The signal may have been aborted while the font was loading. The word is then released
    // instead of being added.
    if (signal.aborted) return disposeObject(word)
    parent.add(word)
    commands.ShowProcess()
  }

  // Returns the storey's group followed by its crossings. Only the crossings are meshes, which is
  // how `DrawGridLine` tells them apart.
  function drawLevel(tag: string, { n, h, p }: Grid): Object3D[] {
    const level = new Group()
    level.name = `${tag}_${n}`
    level.visible = false
    const axes = p.map(({ n: name, sx, sy, ex, ey }) => {
      const axis = { name, start: new Vector3(sx, sy, h), end: new Vector3(ex, ey, h) }
      const node = new Group()
      node.name = `${n}_${name}`
      // The ends are swapped, so the circle sits at the `end` of the axis, while `crossings` uses
      // the original direction.
      commands.AddGridLine(axis.end, axis.start, name, node)
      level.add(node)
      return axis
    })
    return [level, ...crossings(axes)]
  }

  extend(state, { KV_CrossPoints: [] })
  extend(commands, {
    AddGridLine(start, end, name, parent) {
      const add = (node: Object3D, called: string): void => {
        node.name = called
        parent.add(node)
      }
      add(createLines([start, end], GREEN, { transparent: true }), 'line')
      // Without length there is no direction in which to move the circle away from the line.
      if (start.equals(end)) return
      // The centre lies one radius beyond the start, so the circle touches the line: a start at x
      // = 0 and an end at x = 5000 put it at x = -1000.
      const centre = start.clone().sub(end).setLength(RADIUS).add(start)
      add(createLines(through(circle(centre)), GREEN), 'circle')
      // If the font can't be loaded, the grid has no names.
      write(name, centre, parent).catch(() => {
        // Forgets the failed promise, so that the next name tries to load the font again.
        font = undefined
      })
    },

    DrawGridLine(tag) {
      const owner = models.find(tag)
      // A single storey found by its name means that the model is already drawn, so repeated calls
      // add no duplicates.
      if (!owner || owner.grids.some(({ n }) => grids.getObjectByName(`${tag}_${n}`))) return
      const nodes = owner.grids.flatMap(grid => drawLevel(tag, grid))
      const points = nodes.filter(node => node instanceof Mesh)
      if (nodes.length) grids.add(...nodes)
      state.KV_CrossPoints.push(...points)
      owner.undo.push(() => {
        // The list is shared by all models, so only the crossings of this one are taken out.
        state.KV_CrossPoints = state.KV_CrossPoints.filter(point => !nodes.includes(point))
        nodes.forEach(disposeObject)
      })
      commands.ShowProcess()
    },

    GetGridList(tag) {
      commands.DrawGridLine(tag)
      return models.packages.filter(one => one.tag === tag).flatMap(one => one.grids.map(({ n }) => n))
    },

    ShowGrid(name, visible) {
      // An unknown name gives undefined and is skipped, but the crossings still change.
      for (const node of [grids.getObjectByName(name), ...state.KV_CrossPoints]) if (node) node.visible = visible
      commands.ShowProcess()
    }
  })
}

interface Axis {
  name: string
  start: Vector3
  end: Vector3
}

/** Creates small boxes where an axis along x intersects another one that starts further left. */
export function crossings(axes: Axis[]): Mesh[] {
  // The limit is exclusive: a difference of 0.1 in y counts as slanted.
  const isAlongX = ({ start, end }: Axis): boolean => Math.abs(end.y - start.y) < 0.1
  const others = axes.filter(axis => !isAlongX(axis))
  // All boxes of one call share this geometry and the material.
  const geometry = new BoxGeometry(CROSSING, CROSSING, CROSSING)
  const material = new MeshBasicMaterial({ color: 0x0000ff })
  return axes.filter(isAlongX).flatMap(axis =>
    others
      .filter(other => other.start.x < axis.start.x)
      .map(other => {
        const point = new Mesh(geometry, material)
        point.name = `${axis.name},${other.name}`
        point.position.set(other.start.x, axis.start.y, axis.start.z)
        return point
      })
  )
}

const circle = ({ x, y, z }: Vector3): Vector3[] =>
  Array.from({ length: 49 }, (_, n) => {
    // Steps of 7.5 degrees: the last point, n = 48, is at 360 degrees and meets the first, which
    // closes the circle.
    const angle = (n / 24) * Math.PI
    return new Vector3(x + RADIUS * Math.cos(angle), y + RADIUS * Math.sin(angle), z)
  })
