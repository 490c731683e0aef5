import {
  BufferAttribute,
  BufferGeometry,
  Color,
  type ColorRepresentation,
  type CubeTexture,
  CubeTextureLoader,
  Mesh,
  ShaderMaterial,
  type Texture,
  TextureLoader
} from 'three'
import { extend } from './commands'
import type { Engine } from './engine'
import { pointText } from './points'
import type { CameraMode } from './rig'

export interface Picture {
  /** A PNG. */
  image: Blob
  view: string
  pivot: string
  mode: CameraMode
}

declare module './commands' {
  interface Commands {
    /** Red, green and blue 0 to 255, alpha 0 to 1. */
    SetBackColor(red: number, green: number, blue: number, alpha?: number): void
    ReSetBackColor(): void
    /** Stretches a picture over the whole canvas, behind everything. */
    SetBackImg(address: string): void
    RemoveBackImg(): void
    /** Surrounds the scene with the six pictures of a folder ("px.jpg" and so on); its address ends with "/". */
    SetSkyBox(folder: string): void
    ClearSkyBox(): void
    /** Offers the picture of the scene as a file. */
    SaveImg(): void
    GetImg(): HTMLImageElement
    /** The picture of the scene, with the view that it shows: `SetPivot` and `SetView` bring that back in the same camera mode. */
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
  let wanted: Texture | undefined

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
  // A phone may take the graphics chip away while the app is in the background. The colour goes with it.
  renderer.domElement.addEventListener('webglcontextrestored', () => commands.ReSetBackColor(), { signal })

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
      // Of two pictures asked for in a row the last one stays, whichever arrives first.
      const texture = new TextureLoader().load(address, () => wanted === texture && show(texture))
      wanted = texture
    },
    RemoveBackImg() {
      wanted = undefined
      show(null)
    },
    SetSkyBox(folder) {
      new CubeTextureLoader().setPath(folder).load(['px.jpg', 'nx.jpg', 'nz.jpg', 'pz.jpg', 'py.jpg', 'ny.jpg'], surround)
    },
    ClearSkyBox: () => surround(null),
    SaveImg() {
      frame.renderNow()
      const link = document.createElement('a')
      link.href = renderer.domElement.toDataURL()
      link.download = `bim_${Date.now()}.png`
      link.click()
    },
    GetImg() {
      frame.renderNow()
      const image = new Image()
      image.src = renderer.domElement.toDataURL()
      return image
    },
    async TakePicture() {
      // Where the page shows through, most that shows pictures would show black.
      renderer.setClearAlpha(1)
      frame.renderNow()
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

/** A picture that fills the view whatever the camera, drawn before everything else. */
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
