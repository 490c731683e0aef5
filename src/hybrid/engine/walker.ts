import { type AnimationClip, AnimationMixer, type Box3, type Object3D } from 'three'
import { extend, link } from './commands'
import type { Engine } from './engine'
import type { Frame } from './frame'
import { KVLoader } from './gltf'
import { diagonal, follow } from './rig'

declare module './commands' {
  interface Commands {
    /** Loads the walking figure, once. It steps into the first model; asked for before there is one, it waits for it. */
    LoadPersonModel(address: string): void
  }
  interface State {
    readonly KV_Person: Object3D | undefined
    /** Folder of the viewer's own files: the walking figure and the font of labels. */
    jsPath: string
  }
}

/** Moves the figure's legs. */
export interface Walker {
  learn(figure: Object3D, walk: AnimationClip): void
  /** Walks until `rest`, or for some milliseconds. */
  walk(back: boolean, time?: number): void
  rest(): void
}

/** `moved` is called for every frame in which the figure moves. */
export function createWalker(frame: Frame, moved: () => void): Walker {
  let mixer: AnimationMixer | undefined
  let direction = 1
  let left = 0

  const play = (elapsed: number): boolean => {
    left -= elapsed
    if (left <= 0) return false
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
      if (mixer) frame.run(play)
    },
    rest() {
      left = 0
    }
  }
}

export function installWalker({ commands, state, rig, root, walker, signal }: Engine): void {
  let loading = false
  /** The extent when the figure was first asked for: further models, which may arrive before it, don't move its start. */
  let start: Box3 | undefined

  /** Five metres inside the front of the scene, halfway up: gravity brings it down from there. */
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
        // Without its figure the viewer still shows the model, and the next package asks again.
      } finally {
        loading = false
      }
    }
  })
}
