import { type Box3, Vector3 } from 'three'
import { loadClouds } from './clouds'
import { extend } from './commands'
import type { Engine } from './engine'
import { loadGltf } from './gltf'
import { loadElements } from './loader-elements'
import { splitAddress } from './package'
import type { Reader } from './package-reader'
import { diagonal } from './rig'
import { warmShaders } from './shaders'
import { disposeObject } from './viewer'

declare module './commands' {
  interface Commands {
    /**
     * Loads a package of elements or glTF models. Calls `OnModelLoaded`, `OnModelFailed` or `OnModelCancelled` at the end. Packages load
     * sequentially.
     */
    AddModel(url: string, tag: string, camera?: boolean): void
    /** Loads a package of point clouds, with the same callbacks. */
    AddPointCloud(url: string, tag: string): void
    /** Removes the point clouds, which `ClearScene` keeps. */
    RemovePointCloud(): void
    /** Removes a model, or cancels its loading. */
    RemoveModel(tag: string): void
    /** Removes all models and markers. */
    ClearScene(): void
  }
}

/** A package that is being loaded. */
export interface Load {
  tag: string
  address: string
  /** URL of the folder with its files, and the name that they share. */
  folder: string
  stem: string
  read: Reader
  /** Aborted when loading is cancelled. */
  signal: AbortSignal
  /** Call this after adding a part to the scene. Renders the first two parts, and then every 40th. */
  arrived(part: number, box: Box3 | null): void
}

interface Order {
  url: string
  tag: string
  /** Whether the home view adapts to the growing scene. */
  camera: boolean
  build(load: Load): Promise<void>
}

export function installLoader(engine: Engine): void {
  const { commands, models, rig, root, points, state } = engine
  /** The packages that are queued or loading, by the controllers that cancel them. */
  const running = new Map<AbortController, Order>()
  let last: Promise<unknown> = Promise.resolve()
  let warm = false

  const show = (camera: boolean): void => (camera ? commands.ResetViewPort() : commands.ShowProcess())

  async function run({ url, tag, camera, build }: Order, signal: AbortSignal): Promise<void> {
    const before = rig.box.clone()
    const address = new URL(url, document.baseURI).href
    const { folder, file } = splitAddress(address)
    state.KV_needUpdate = false
    try {
      await build({
        tag,
        address,
        folder,
        stem: file.replace(/\.[^.]*$/, ''),
        read: engine.reader(signal),
        signal,
        arrived(part, box) {
          if (box && !box.isEmpty()) rig.box = diagonal(rig.box) ? rig.box.clone().union(box) : box.clone()
          if (part === 1 || part % 40 === 0) show(camera)
        }
      })
    } catch (error) {
      if (!signal.aborted) rig.box = before
      throw error
    } finally {
      state.KV_needUpdate = true
      // Like the removal of a loaded model, cancelling keeps the user's view.
      show(camera && !signal.aborted)
    }
  }

  /** Loads packages sequentially, and reports the result of each to the page. */
  function enqueue(order: Order): void {
    const { tag } = order
    const stop = new AbortController()
    running.set(stop, order)
    const end = last.then(async () => {
      try {
        await run(order, stop.signal)
        return () => commands.OnModelLoaded(tag)
      } catch (error) {
        const removed = stop.signal.aborted
        return () => (removed ? commands.OnModelCancelled(tag) : commands.OnModelFailed(tag, error as Error))
      } finally {
        running.delete(stop)
        stop.abort()
      }
    })
    end.then(report => engine.signal.aborted || report())
    last = end
  }

  async function loadModel(load: Load): Promise<void> {
    const reading = load.read('list', load.address, load.stem)
    // Compile the shaders while the files are loading.
    if (!warm) warmShaders(engine)
    warm = true
    const list = await reading
    const owner = models.add(list, load.tag, load.stem)
    try {
      await (list.entries[0]?.type === 'zb' ? loadGltf : loadElements)(engine, load, owner)
      owner.middle = commands.GetExtent(load.tag).getCenter(new Vector3())
      if (owner.place) commands.PlaceModel(load.tag, ...owner.place)
      models.dispatchEvent({ type: 'loaded' })
      commands.LoadPersonModel(`${state.jsPath}person.zb`)
    } catch (error) {
      models.remove(owner)
      throw error
    }
  }

  const loadPoints = (load: Load): Promise<void> => loadClouds(engine, load)

  function cancel(isWanted: (order: Order) => boolean): void {
    for (const [stop, order] of running) if (isWanted(order)) stop.abort()
  }
  engine.onDispose(() => cancel(() => true))

  extend(commands, {
    AddModel(url, tag, camera) {
      enqueue({ url, tag, camera: camera !== false, build: loadModel })
    },

    AddPointCloud(url, tag) {
      if (url) enqueue({ url, tag, camera: true, build: loadPoints })
    },

    RemovePointCloud() {
      cancel(({ build }) => build === loadPoints)
      for (const cloud of [...points.children]) disposeObject(cloud)
      commands.ShowProcess()
    },

    RemoveModel(tag) {
      cancel(order => order.tag === tag)
      const owner = models.find(tag)
      if (!owner) return
      models.remove(owner)
      show(owner.entries[0]?.type === 'zb')
    },

    ClearScene() {
      cancel(() => true)
      commands.Blow(0)
      models.clear()
      for (const marker of root.children.filter(({ name }) => name.includes('ACT_'))) disposeObject(marker)
      rig.box.min.setScalar(0)
      rig.box.max.setScalar(0)
      commands.ResetViewPort()
    }
  })
}
