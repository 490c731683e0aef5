import type { Object3D } from 'three'
import { extend } from './commands'
import type { Engine } from './engine'
import { release } from './viewer'

/** What a click does: nothing, report the point, select, both, measure a distance, an angle, an area, a volume, choose a face to cut. */
export type ClickMode = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8

declare module './commands' {
  interface Commands {
    SetClickMode(mode: ClickMode): void
    StopMeasure(): void
    StartRectCheck(): void
    CloseRectCheck(): void
    /** What a cut does, from the next one on: 0 takes parts away, 1 greys them. */
    SetClipMode(mode: 0 | 1): void
    StartClip(): void
    StopClip(): void
    ShowMarker(name: string, visible: boolean): void
    ShowAllMarker(visible: boolean): void
    ClearMarker(): void
    /** Shows or hides a grid ("tag0_1F") and all points where axes cross. */
    ShowGrid(name: string, visible: boolean): void
    RemovePointCloud(): void
    StopSimulate(): void
    PauseSimulateAnimation(): void
    ResumeSimulateAnimation(): void
    SetUnit(unit: number): void
    SetShowNum(number: number): void
    GetVersion(): string
    ClearMeasure(): void
    SetClipBoxVisible(visible: boolean): void
    ResetClip(): void
    ClearSimulateObjects(): void
  }
  interface State {
    KV_ClickMode: ClickMode
    KV_ClipMode: 0 | 1
    /** Markers are 1000 / unit times as large as they say. */
    KV_Unit: number
    KV_ShowNum: number
    KV_bRecting: boolean
    /** Node names of the markers, each "ACT_" and the marker's own name. */
    KV_markerArray: string[]
    KV_CrossPoints: Object3D[]
  }
}

/** Small commands that switch the tools on and off, and what they have put into the scene. */
export function installSwitches({ commands, state, root, grids, points, renderer, timeline }: Engine): void {
  const canvas = renderer.domElement

  extend(state, {
    KV_ClickMode: 3,
    KV_ClipMode: 0,
    KV_Unit: 1,
    KV_ShowNum: 1,
    KV_bRecting: false,
    KV_markerArray: [],
    KV_CrossPoints: []
  })
  extend(commands, {
    SetClickMode(mode) {
      state.KV_ClickMode = mode
      commands.ClearMeasure()
    },
    StopMeasure() {
      commands.SetClickMode(3)
      canvas.style.cursor = ''
    },
    StartRectCheck() {
      state.KV_bRect = true
    },
    CloseRectCheck() {
      state.KV_bRect = false
      state.KV_bRecting = false
    },
    SetClipMode(mode) {
      state.KV_ClipMode = mode
    },
    StartClip: () => commands.SetClipBoxVisible(true),
    StopClip() {
      commands.SetClipBoxVisible(false)
      commands.ResetClip()
    },

    ShowMarker(name, visible) {
      show(root.getObjectByName(`ACT_${name}`), visible)
      commands.ShowProcess()
    },
    ShowAllMarker(visible) {
      for (const node of root.children) if (node.name.includes('ACT_')) node.visible = visible
      commands.ShowProcess()
    },
    ClearMarker() {
      for (const name of state.KV_markerArray.splice(0)) remove(root.getObjectByName(name))
      commands.ShowProcess()
    },
    ShowGrid(name, visible) {
      for (const node of [grids.getObjectByName(name), ...state.KV_CrossPoints]) show(node, visible)
      commands.ShowProcess()
    },
    RemovePointCloud() {
      for (const cloud of [...points.children]) remove(cloud)
      commands.ShowProcess()
    },

    StopSimulate() {
      timeline.clear('simulation')
      commands.SetClickMode(3)
      commands.ClearSimulateObjects()
    },
    PauseSimulateAnimation: () => timeline.pause('simulation'),
    ResumeSimulateAnimation: () => timeline.resume('simulation'),

    SetUnit(unit) {
      state.KV_Unit = unit
    },
    SetShowNum(number) {
      state.KV_ShowNum = number
    },
    GetVersion: () => '2.0'
  })
}

function show(node: Object3D | undefined, visible: boolean): void {
  if (node) node.visible = visible
}

function remove(node: Object3D | undefined): void {
  node?.removeFromParent()
  node?.traverse(release)
}
