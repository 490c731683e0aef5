import {
  AmbientLight,
  AxesHelper,
  ColorManagement,
  DirectionalLight,
  Group,
  HemisphereLight,
  LinearSRGBColorSpace,
  type Mesh,
  type Object3D,
  Scene,
  WebGLRenderer
} from 'three'
import { CSS2DRenderer } from 'three/addons/renderers/CSS2DRenderer.js'
import { extend } from './commands'
import type { Engine } from './engine'

declare module './commands' {
  interface Commands {
    GetVersion(): string
    /** Stores a number. Pages call this, but the number has no effect. */
    SetShowNum(number: number): void
  }
  interface State {
    readonly KV_ContainerId: string
    readonly KV_container: HTMLElement
    readonly KV_scene: Scene
    readonly KV_SceneParent: Group
    readonly KV_GridParent: Group
    readonly KV_PointParent: Group
    readonly KV_AxisHelper: AxesHelper
    readonly KV_renderer: WebGLRenderer
    readonly KV_renderer2d: CSS2DRenderer
    /** False while a package is loading: selection rectangles are empty, and clicks in mode 2 select nothing. */
    KV_needUpdate: boolean
    KV_ShowNum: number
  }
}

// The colours in models are screen colours, so they must not be converted.
ColorManagement.enabled = false

export interface Viewer {
  readonly container: HTMLElement
  /** Tools listen to pointer events on its canvas. The camera handles them afterwards, and ignores those with `preventDefault`. */
  readonly renderer: WebGLRenderer
  /** Renders HTML elements (`CSS2DObject`) on top of the canvas, at the positions of their nodes. */
  readonly overlay: CSS2DRenderer
  readonly scene: Scene
  /** Parent of all visible nodes. */
  readonly root: Group
  readonly grids: Group
  readonly points: Group
  /** Copies of highlighted elements. */
  readonly highlights: Group
  /** Axes at the pivot. */
  readonly axes: AxesHelper
}

export function createViewer(container: HTMLElement): Viewer {
  const scene = new Scene()
  const root = new Group()
  const grids = new Group()
  const points = new Group()
  const highlights = new Group()
  const axes = new AxesHelper(5000)
  highlights.name = 'HighLightParent'
  scene.add(root.add(grids, points, axes, highlights, ...lights()))

  const renderer = new WebGLRenderer({ alpha: true, antialias: true, preserveDrawingBuffer: true })
  renderer.outputColorSpace = LinearSRGBColorSpace
  renderer.localClippingEnabled = true
  renderer.domElement.id = 'engineId'
  // The canvas handles all touches: no scrolling, no page zoom, no selection on a long press.
  Object.assign(renderer.domElement.style, {
    display: 'block',
    touchAction: 'none',
    userSelect: 'none',
    webkitUserSelect: 'none',
    webkitTouchCallout: 'none'
  })

  const overlay = new CSS2DRenderer()
  // Labels have their own stacking context, below the page's elements over the viewer. Touching a label doesn't scroll the page.
  Object.assign(overlay.domElement.style, {
    position: 'absolute',
    top: '0',
    left: '0',
    zIndex: '0',
    pointerEvents: 'none',
    touchAction: 'none'
  })
  if (getComputedStyle(container).position === 'static') container.style.position = 'relative'
  container.append(renderer.domElement, overlay.domElement)

  return { container, renderer, overlay, scene, root, grids, points, highlights, axes }
}

/** Lights for glTF models and the walking figure. The elements of other models contain their own shading. */
function lights() {
  const low = new AmbientLight(0xffffff, 0.2 * Math.PI)
  const high = new AmbientLight(0xffffff, 0.8 * Math.PI)
  const sky = new HemisphereLight(0xffffbb, 0x080820, Math.PI)
  const main = new DirectionalLight(0xffffff, 0.7 * Math.PI)
  low.name = high.name = 'ambient_light'
  sky.name = 'hemi_light'
  main.name = 'main_light'
  main.position.set(-1500, 0, 1500)
  return [low, sky, high, main]
}

export function installViewer(engine: Engine): void {
  const { container, renderer, overlay, rig, commands, state, signal } = engine
  extend(state, {
    KV_ContainerId: container.id,
    KV_container: container,
    KV_scene: engine.scene,
    KV_SceneParent: engine.root,
    KV_GridParent: engine.grids,
    KV_PointParent: engine.points,
    KV_AxisHelper: engine.axes,
    KV_renderer: renderer,
    KV_renderer2d: overlay,
    KV_needUpdate: true,
    KV_ShowNum: 1
  })
  extend(commands, {
    GetVersion: () => '2.0',
    SetShowNum(number) {
      state.KV_ShowNum = number
    }
  })

  let size = ''
  /** Adapts to the size of the container, for example after the phone was rotated. Returns whether it has changed. */
  const fit = (): boolean => {
    const { clientWidth: width, clientHeight: height } = container
    const next = [width, height, devicePixelRatio].join()
    if (!width || !height || next === size) return false
    size = next
    renderer.setDrawingBufferSize(width, height, devicePixelRatio)
    Object.assign(renderer.domElement.style, { width: `${width}px`, height: `${height}px` })
    overlay.setSize(width, height)
    for (const camera of [rig.orbit, rig.first, rig.third]) {
      camera.aspect = width / height
      camera.updateProjectionMatrix()
    }
    return true
  }
  // The first rendering can wait, so that models are requested before WebGL starts.
  if (fit()) engine.frame.request()
  const observer = new ResizeObserver(() => fit() && engine.frame.renderNow())
  observer.observe(container)

  signal.addEventListener('abort', () => {
    observer.disconnect()
    engine.scene.traverse(release)
    renderer.dispose()
    renderer.forceContextLoss()
    renderer.domElement.remove()
    overlay.domElement.remove()
  })
}

/** Disposes of the node's geometry and materials, which frees their GPU memory. */
function release(node: Object3D): void {
  const { geometry, material } = node as Partial<Mesh>
  geometry?.dispose()
  for (const one of [material ?? []].flat()) one.dispose()
}

/** Removes a node and its descendants from the scene, and disposes of them. */
export function disposeObject(node: Object3D | undefined): void {
  node?.removeFromParent()
  node?.traverse(release)
}

/** Renders the scene and its labels. */
export function draw({ renderer, overlay, scene, camera }: Engine): void {
  renderer.setRenderTarget(null)
  renderer.render(scene, camera)
  overlay.render(scene, camera)
}
