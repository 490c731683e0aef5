import { type AnimationClip, AnimationMixer, type Box3, type Object3D } from 'three'
import { extend, link } from './commands'
import type { Engine } from './engine'
import type { Frame } from './frame'
import { KVLoader } from './gltf'
import { diagonal, follow } from './rig'

declare module './commands' {
  interface Commands {
    /** Loads the walking figure, unless it is loaded already. It appears in the first model, or waits until there is one. */
    LoadPersonModel(address: string): void
  }
  interface State {
    readonly KV_Person: Object3D | undefined
    /** URL of the folder with the viewer's own files: the walking figure and the font for labels. */
    jsPath: string
  }
}

/** Animates the figure's legs. */
export interface Walker {
  learn(figure: Object3D, walk: AnimationClip): void
  /** Walks until `rest` is called, or for some milliseconds. */
  walk(back: boolean, time?: number): void
  rest(): void
}

/** `moved` is called in every frame in which the figure moves. */
export function createWalker(frame: Frame, moved: () => void): Walker {
  let mixer: AnimationMixer | undefined
  let direction = 1
  let left = 0

  const play = (elapsed: number): boolean => {
    if (left <= 0) return false
    left -= elapsed
    mixer?.update((direction * elapsed) / 1000)
    moved()
    return true
  }

  return {
    learn(figure, walk) {
      mixer = new AnimationMixer(figure)
      mixer.clipAction(walk).play()
    },
    walk(back, time = Number.POSITIVE_INFINITY) {
      direction = back ? -1 : 1
      left = time
      frame.run(play)
    },
    rest() {
      left = 0
    }
  }
}

export function installWalker({ commands, state, rig, root, walker, signal }: Engine): void {
  let loading = false
  /** Bounding box of the scene when the figure was first requested, so that models loaded meanwhile don't affect where it starts. */
  let start: Box3 | undefined

  /** Places the figure five metres behind the front of the scene, at half its height. Gravity then moves it down. */
  function place(): void {
    if (!start || !rig.figure || rig.figure.parent) return
    start.getCenter(rig.walk.feet).y = start.min.y + 5000
    follow(rig)
    root.add(rig.figure)
    commands.ShowProcess()
    if (state.KV_bGravity) commands.CalcGravity()
  }

  link(state, { KV_Person: [rig, 'figure'] })
  extend(state, { jsPath: `${import.meta.env.BASE_URL}hybrid/` })
  extend(commands, {
    async LoadPersonModel(address) {
      if (diagonal(rig.box)) start ??= rig.box.clone()
      if (rig.figure) return place()
      if (loading) return
      loading = true
      try {
        const { scene: figure, animations } = await new KVLoader().loadAsync(address)
        if (signal.aborted) return
        const [walk] = animations
        if (walk) walker.learn(figure, walk)
        figure.name = 'person'
        figure.scale.setScalar(1000)
        figure.rotation.x = Math.PI / 2
        figure.visible = rig.mode === 2
        rig.figure = figure
        place()
      } catch {
        // The viewer works without the figure. The next package requests it again.
      } finally {
        loading = false
      }
    }
  })
}
