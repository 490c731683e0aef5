import type { Mesh } from 'three'
import { extend } from './commands'
import type { Engine } from './engine'

declare module './commands' {
  interface Commands {
    /** Shows everything and renders it in the next animation frame. Call this after changing the scene. */
    ShowProcess(): void
    /** Hides mesh instances and most point clouds until the next `ShowProcess`, if light frames are on. */
    HideProcess(): void
    SetActiveRender(light: boolean): void
  }
  interface State {
    /** Whether light frames are rendered while the camera moves. */
    KV_bActiveRender: boolean
    /** Time of the last camera move, until a full frame has been rendered for it; otherwise 0. */
    KV_DropTime: number
  }
}

/** Milliseconds between the last camera move and the full frame. */
const REST = 300

export function installRender(engine: Engine): void {
  const { commands, state, frame, root, points } = engine

  const showCopies = (visible: boolean): void => {
    for (const node of root.children) if ((node as Partial<Mesh>).geometry?.attributes.eid) node.visible = visible
  }

  extend(state, { KV_bActiveRender: false, KV_DropTime: 0 })
  extend(commands, {
    ShowProcess() {
      if (state.KV_bActiveRender) showCopies(true)
      for (const cloud of points.children) cloud.visible = true
      state.KV_DropTime = 0
      frame.request()
    },
    HideProcess() {
      if (!state.KV_bActiveRender) return
      showCopies(false)
      points.children.forEach((cloud, n) => {
        cloud.visible = n % 2 > 0 && n % 3 > 0
      })
    },
    SetActiveRender(light) {
      showCopies(true)
      state.KV_bActiveRender = light
      commands.ShowProcess()
    }
  })
}

/** Renders after a camera move. With light frames, the full frame is debounced until the camera rests. */
export function renderAfterMove({ commands, state, frame, signal }: Engine): void {
  commands.HideProcess()
  frame.request()
  const time = Date.now()
  state.KV_DropTime = time
  if (!state.KV_bActiveRender) return
  setTimeout(() => {
    if (!signal.aborted && state.KV_DropTime === time) commands.ShowProcess()
  }, REST)
}
