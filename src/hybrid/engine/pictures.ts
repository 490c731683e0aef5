import {
  BufferAttribute,
  BufferGeometry,
  Color,
  type ColorRepresentation,
  type CubeTexture,
  CubeTextureLoader,
  Mesh,
  NoColorSpace,
  ShaderMaterial,
  type Texture,
  TextureLoader
} from 'three'
import { extend } from './commands'
import type { Engine } from './engine'
import { pointText } from './points'
import type { CameraMode } from './rig'

export interface Picture {
  /** PNG */
  image: Blob
  view: string
  pivot: string
  mode: CameraMode
}

declare module './commands' {
  interface Commands {
    /** Sets the background colour. Red, green and blue range from 0 to 255, alpha from 0 to 1. */
    SetBackColor(red: number, green: number, blue: number, alpha?: number): void
    ReSetBackColor(): void
    /** Sets a background image, which is stretched to the size of the canvas. */
    SetBackImg(address: string): void
    RemoveBackImg(): void
    /** Surrounds the scene with the six images of a folder ("px.jpg" and so on). Its URL ends with "/". */
    SetSkyBox(folder: string): void
    ClearSkyBox(): void
    /** Downloads an image of the scene. */
    SaveImg(): void
    GetImg(): HTMLImageElement
    /** Returns an image of the scene with its view. `SetPivot` and `SetView` restore that view in the same camera mode. */
    TakePicture(): Promise<Picture>
  }
  interface State {
    KV_BACK_COLOR: ColorRepresentation
    KV_BACK_ALPHA: number
    KV_SkyBoxTexture: CubeTexture | null
  }
}

export function installPictures({ commands, state, scene, renderer, rig, frame, signal }: Engine): void {
  const back = backdrop()
  const picture = back.material.uniforms.texture1 as { value: Texture | null }
  scene.add(back)
  /** The image and the sky that were requested last. Others that are still loading aren't shown. */
  let wanted: Texture | undefined
  let wantedSky: CubeTexture | undefined

  const show = (texture: Texture | null): void => {
    picture.value?.dispose()
    picture.value = texture
    back.visible = texture !== null
    commands.ShowProcess()
  }
  const surround = (sky: CubeTexture | null): void => {
    state.KV_SkyBoxTexture?.dispose()
    state.KV_SkyBoxTexture = sky
    scene.background = sky
    commands.ShowProcess()
  }
  signal.addEventListener('abort', () => {
    picture.value?.dispose()
    state.KV_SkyBoxTexture?.dispose()
  })
  // The system may take WebGL away while the app is in the background, and the colour is lost.
  renderer.domElement.addEventListener('webglcontextrestored', () => commands.ReSetBackColor(), { signal })

  /** Renders the scene for a picture. Throws if the system has taken WebGL away, because the canvas is empty then. */
  function renderPicture(): void {
    if (renderer.getContext().isContextLost()) throw new Error('The view has no picture')
    frame.renderNow()
  }

  extend(state, { KV_BACK_COLOR: 0xffffff, KV_BACK_ALPHA: 1, KV_SkyBoxTexture: null })
  extend(commands, {
    SetBackColor(red, green, blue, alpha = 1) {
      state.KV_BACK_COLOR = `#${new Color(red / 255, green / 255, blue / 255).getHexString()}`
      state.KV_BACK_ALPHA = alpha
      commands.ReSetBackColor()
    },
    ReSetBackColor() {
      renderer.setClearColor(state.KV_BACK_COLOR, state.KV_BACK_ALPHA)
      commands.ShowProcess()
    },
    SetBackImg(address) {
      const texture = new TextureLoader().load(address, () => wanted === texture && show(texture))
      wanted = texture
    },
    RemoveBackImg() {
      wanted = undefined
      show(null)
    },
    SetSkyBox(folder) {
      const sky = new CubeTextureLoader().setPath(folder).load(['px.jpg', 'nx.jpg', 'nz.jpg', 'pz.jpg', 'py.jpg', 'ny.jpg'], () => {
        if (wantedSky === sky) surround(sky)
      })
      wantedSky = sky
      // The loader marks its colours for conversion, which would darken them.
      sky.colorSpace = NoColorSpace
    },
    ClearSkyBox() {
      wantedSky = undefined
      surround(null)
    },
    SaveImg() {
      renderPicture()
      const link = document.createElement('a')
      link.href = renderer.domElement.toDataURL()
      link.download = `bim_${Date.now()}.png`
      link.click()
    },
    GetImg() {
      renderPicture()
      const image = new Image()
      image.src = renderer.domElement.toDataURL()
      return image
    },
    async TakePicture() {
      // Most image viewers would show a transparent background as black.
      renderer.setClearAlpha(1)
      renderPicture()
      const shown = { view: commands.GetView(), pivot: pointText(rig.pivot.position), mode: rig.mode }
      const taken = new Promise<Blob | null>(done => renderer.domElement.toBlob(done))
      commands.ReSetBackColor()
      const image = await taken
      if (!image) throw new Error('The view has no picture')
      return { image, ...shown }
    }
  })
  commands.ReSetBackColor()
}

/** Creates a mesh that fills the view for every camera, and is rendered before everything else. */
function backdrop(): Mesh<BufferGeometry, ShaderMaterial> {
  const geometry = new BufferGeometry()
  geometry.setAttribute('position', new BufferAttribute(new Float32Array([-1, 1, 0, -1, -1, 0, 1, -1, 0, 1, 1, 0]), 3))
  geometry.setIndex([0, 1, 3, 1, 2, 3])
  const material = new ShaderMaterial({
    uniforms: { texture1: { value: null } },
    vertexShader: 'varying vec2 place; void main() { place = position.xy * 0.5 + 0.5; gl_Position = vec4(position, 1.0); }',
    fragmentShader: 'uniform sampler2D texture1; varying vec2 place; void main() { gl_FragColor = texture2D(texture1, place); }',
    depthTest: false,
    depthWrite: false
  })
  const back = new Mesh(geometry, material)
  Object.assign(back, { name: 'back', renderOrder: -100, frustumCulled: false, visible: false })
  return back
}
