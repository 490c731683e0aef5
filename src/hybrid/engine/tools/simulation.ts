import { Box3, DoubleSide, FrontSide, Group } from 'three'
import { extend } from '../commands'
import type { ElementMesh } from '../elements-mesh'
import type { Engine } from '../engine'
import { materialsOf, shadeSection } from '../shaders'
import { type Cut, cutBox } from './cut'
import { snapshot } from './snapshot'

declare module '../commands' {
  interface Commands {
    /** Copies elements into a hidden mesh, at their current positions, and returns its name. Clicks are disabled until `StopSimulate`. */
    GetSimulateObjectById(keys: string): string
    /** Cuts off one side of such a mesh, by a share of its size. */
    SimulateObjectPlateClip(name: string, type: string, share: number): void
    /** Shows such a mesh after a delay, and animates its cut between two shares in `time` milliseconds. From 1 to 0, the mesh grows. */
    SimulateObjectClipAnimation(name: string, type: string, start: number, end: number, time: number, delay?: number): void
    RemoveSimulateObject(name: string): void
    ClearSimulateObjects(): void
    PauseSimulateAnimation(): void
    ResumeSimulateAnimation(): void
    /** Ends the simulation and enables clicks. */
    StopSimulate(): void
  }
  interface State {
    KV_SimulateArray: { name: string; box: Box3; node: Group; parts: Part[] }[]
  }
}

/** The elements of a simulated mesh whose triangles are visible from both sides, or the others. */
interface Part {
  mesh: ElementMesh
  isTwoSided: boolean
}

/** The animation of one mesh, on the clock of the simulation. */
interface Growth {
  start: number
  end: number
  update(share: number): void
}

export function installSimulation({ commands, state, models, root, timeline }: Engine): void {
  let growths: Growth[] = []
  let clock = 0
  /** Start time of the current simulation. */
  let begin = 0

  /** Plays all meshes as one animation, so that they pause, resume and stop together. */
  function play(): void {
    const start = clock
    const time = Math.max(...growths.map(({ end }) => end)) - start
    const update = (share: number): void => {
      clock = start + share * time
      commands.OnSimulateProcess((clock - begin) / (start + time - begin))
      for (const growth of growths) if (clock >= growth.start) growth.update((clock - growth.start) / (growth.end - growth.start))
      growths = growths.filter(({ end }) => end > clock)
    }
    const isPaused = timeline.isPaused('simulation')
    timeline.play('simulation', [{ duration: time, update }])
    if (isPaused) timeline.pause('simulation')
  }

  function remove(wanted: (name: string) => boolean): void {
    for (const { node, parts } of state.KV_SimulateArray.filter(({ name }) => wanted(name))) {
      node.removeFromParent()
      for (const { mesh } of parts) mesh.dispose()
    }
    state.KV_SimulateArray = state.KV_SimulateArray.filter(({ name }) => !wanted(name))
    commands.ShowProcess()
  }

  extend(state, { KV_SimulateArray: [] })
  extend(commands, {
    GetSimulateObjectById(keys) {
      commands.SetClickMode(0)
      const last = state.KV_SimulateArray.at(-1)?.name.split('_')[1] ?? -1
      const name = `simulate_${Number(last) + 1}`
      const elements = [...models.select(keys)]
      const parts = [false, true].map((isTwoSided): Part => {
        const mesh = snapshot(elements.filter(([mesh]) => mesh.isTwoSided === isTwoSided))
        return { mesh, isTwoSided }
      })
      const node = new Group().add(...parts.map(({ mesh }) => mesh.node))
      node.name = name
      node.visible = false
      root.add(node)
      state.KV_SimulateArray.push({ name, box: new Box3().setFromObject(node), node, parts })
      return name
    },
    SimulateObjectPlateClip(name, type, share) {
      for (const { box, parts } of state.KV_SimulateArray.filter(one => one.name === name)) {
        const inside = cutBox(box, { [type]: share } satisfies Cut)
        for (const { mesh, isTwoSided } of parts) {
          shadeSection(mesh.shading, inside)
          // A cut mesh shows its inside. A whole one has cleaner edges without back faces.
          for (const material of materialsOf(mesh.shading)) material.side = share || isTwoSided ? DoubleSide : FrontSide
        }
      }
      commands.ShowProcess()
    },
    SimulateObjectClipAnimation(name, type, start, end, time, delay = 0) {
      if (!growths.length) begin = clock
      growths.push({
        start: clock + delay,
        end: clock + delay + Math.max(time, 1),
        update(share) {
          const node = root.getObjectByName(name)
          if (!node) return
          node.visible = true
          commands.SimulateObjectPlateClip(name, type, start + (end - start) * Math.min(share, 1))
        }
      })
      play()
    },
    RemoveSimulateObject: name => remove(one => one === name),
    ClearSimulateObjects() {
      growths = []
      timeline.clear('simulation')
      remove(() => true)
      commands.OnSimulateProcess(0)
    },
    PauseSimulateAnimation: () => timeline.pause('simulation'),
    ResumeSimulateAnimation: () => timeline.resume('simulation'),
    StopSimulate() {
      commands.SetClickMode(3)
      commands.ClearSimulateObjects()
    }
  })
}
