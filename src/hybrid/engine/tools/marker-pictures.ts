import { type Mesh, type MeshBasicMaterial, type PlaneGeometry, type Texture, TextureLoader, VideoTexture } from 'three'

/** An upright rectangle for a picture. However it leaves the scene, what its picture needs goes with it. */
export type Plate = Mesh<PlaneGeometry, MeshBasicMaterial>

const show = (plate: Plate, texture: Texture): void => {
  plate.material.map = texture
  plate.material.needsUpdate = true
  plate.addEventListener('removed', () => texture.dispose())
}

/** Until the picture arrives the plate can't be seen. */
export function showPicture(plate: Plate, address: string, arrived: () => void): void {
  plate.material.visible = false
  const texture = new TextureLoader().load(address, () => {
    plate.material.visible = true
    arrived()
  })
  show(plate, texture)
}

/** `goesOn` is called for every picture of the video, so that a paused one costs nothing. */
export function showVideo(plate: Plate, video: HTMLVideoElement, goesOn: () => void): void {
  const texture = new VideoTexture(video)
  texture.needsUpdate = video.readyState >= video.HAVE_CURRENT_DATA
  show(plate, texture)

  const next = (): void => {
    waiting = video.requestVideoFrameCallback(next)
    goesOn()
  }
  let waiting = video.requestVideoFrameCallback(next)
  plate.addEventListener('removed', () => video.cancelVideoFrameCallback(waiting))
}

/** Plays what the camera on the user's side sees, until the plate goes. */
export async function showCamera(plate: Plate, video: HTMLVideoElement): Promise<void> {
  // Pages that came over an insecure connection have no cameras.
  const cameras: MediaDevices | undefined = navigator.mediaDevices
  if (!cameras) return console.error('MediaDevices interface not available.')
  try {
    const stream = await cameras.getUserMedia({ video: { facingMode: 'user', width: 1280, height: 720 } })
    const stop = (): void => {
      for (const track of stream.getTracks()) track.stop()
      video.srcObject = null
    }
    // The user may take his time to allow it.
    if (!plate.parent) return stop()
    plate.addEventListener('removed', stop)
    video.srcObject = stream
    await video.play()
  } catch (error) {
    if (plate.parent) console.error('Unable to access the camera/webcam.', error)
  }
}
