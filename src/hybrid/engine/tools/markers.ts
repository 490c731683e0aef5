import { DoubleSide, MathUtils, Mesh, MeshBasicMaterial, type Object3D, PlaneGeometry } from 'three'
import { CSS2DObject } from 'three/addons/renderers/CSS2DRenderer.js'
import { extend } from '../commands'
import type { Engine } from '../engine'
import { readPoint } from '../points'
import { disposeObject } from '../viewer'
import { type Plate, showCamera, showPicture, showVideo } from './marker-pictures'

type PictureMarker<Picture> = [
  /** Centre of the lower edge, as "x,y,z" */
  position: string,
  picture: Picture,
  /** In metres */
  width: number,
  height: number,
  name: string,
  /** Whether the marker is visible through elements in front of it */
  front?: boolean,
  /** Rotation in degrees; 0 faces the front */
  rotation?: number
]

declare module '../commands' {
  interface Commands {
    /** Adds an image by its URL. */
    AddMarker(...marker: PictureMarker<string>): void
    /** Adds a video element of the page. The page controls its playback. */
    AddVideoMarker(...marker: PictureMarker<HTMLVideoElement>): void
    /** Adds the picture of the user's front camera, which is played in a video element of the page. */
    AddCameraMarker(...marker: PictureMarker<HTMLVideoElement>): void
    /** Adds an HTML element that stays above a point of the scene. A string is shown as plain text, not as markup. */
    AddHtmlMarker(position: string, content: Node | string, name: string): boolean
    RemoveMarker(name: string): void
    ClearMarker(): void
    ShowMarker(name: string, visible: boolean): void
    ShowAllMarker(visible: boolean): void
    SetUnit(unit: number): void
  }
  interface State {
    /** Node names of the markers: "ACT_" and the marker's name. */
    KV_markerArray: string[]
    /** The size of pictures is multiplied by 1000 / unit. */
    KV_Unit: number
  }
}

export function installMarkers({ commands, state, root, frame, onDispose }: Engine): void {
  function add(position: string, name: string, marker: Object3D): boolean {
    const point = readPoint(position)
    if (!point) return false
    marker.position.add(point)
    marker.name = `ACT_${name}`
    root.add(marker)
    state.KV_markerArray.push(marker.name)
    commands.ShowProcess()
    return true
  }

  /** Adds a plate. `show` sets its picture. */
  function addPlate<Picture>(order: number, marker: PictureMarker<Picture>, show: (plate: Plate, picture: Picture) => void): void {
    const [position, picture, metresWide, metresHigh, name, front = false, rotation = 0] = marker
    const [width, height] = [(metresWide * 1000) / state.KV_Unit, (metresHigh * 1000) / state.KV_Unit]
    const look = { transparent: true, alphaTest: 0.5, side: DoubleSide, depthTest: !front, depthWrite: !front }
    const plate = new Mesh(new PlaneGeometry(width, height).rotateX(Math.PI / 2), new MeshBasicMaterial(look))
    plate.position.z = height / 2
    plate.rotation.z = MathUtils.degToRad(rotation)
    if (front) plate.renderOrder = order
    if (add(position, name, plate)) show(plate, picture)
  }

  extend(state, { KV_markerArray: [], KV_Unit: 1 })
  extend(commands, {
    AddMarker: (...marker) => addPlate(100, marker, (plate, address) => showPicture(plate, address, commands.ShowProcess)),
    AddVideoMarker: (...marker) => addPlate(10, marker, (plate, video) => showVideo(plate, video, frame.request)),
    AddCameraMarker: (...marker) =>
      addPlate(10, marker, (plate, video) => {
        showVideo(plate, video, frame.request)
        showCamera(plate, video)
      }),
    AddHtmlMarker(position, content, name) {
      const label = document.createElement('div')
      label.append(content)
      label.style.pointerEvents = 'auto'
      return add(position, name, new CSS2DObject(label))
    },
    RemoveMarker(name) {
      const node = `ACT_${name}`
      disposeObject(root.getObjectByName(node))
      const links = state.KV_LinkArray
      const link = links.findIndex((value, n) => n % 5 === 0 && value === node)
      if (link >= 0) links.splice(link, 5)
      commands.ShowProcess()
    },
    ClearMarker() {
      for (const name of state.KV_markerArray.splice(0)) disposeObject(root.getObjectByName(name))
      commands.ShowProcess()
    },
    ShowMarker(name, visible) {
      const marker = root.getObjectByName(`ACT_${name}`)
      if (marker) marker.visible = visible
      commands.ShowProcess()
    },
    ShowAllMarker(visible) {
      for (const node of root.children) if (node.name.includes('ACT_')) node.visible = visible
      commands.ShowProcess()
    },
    SetUnit(unit) {
      state.KV_Unit = unit
    }
  })
  onDispose(() => {
    for (const marker of root.children.filter(({ name }) => name.startsWith('ACT_'))) marker.removeFromParent()
  })
}
