import { type Mesh, type MeshBasicMaterial, type PlaneGeometry, type Texture, TextureLoader, VideoTexture } from 'three'

/** An upright rectangle with a picture. Removing it from the scene also releases the picture's resources. */
export type Plate = Mesh<PlaneGeometry, MeshBasicMaterial>

const show = (plate: Plate, texture: Texture): void => {
  plate.material.map = texture
  plate.material.needsUpdate = true
  plate.addEventListener('removed', () => texture.dispose())
}

/** Shows an image. The plate is invisible until the image is loaded. */
export function showPicture(plate: Plate, address: string, arrived: () => void): void {
  plate.material.visible = false
  const texture = new TextureLoader().load(address, () => {
    plate.material.visible = true
    arrived()
  })
  show(plate, texture)
}

/** Shows a video. `goesOn` is called for each of its frames, so a paused video causes no rendering. */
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

/** Shows the user's front camera until the plate is removed. */
export async function showCamera(plate: Plate, video: HTMLVideoElement): Promise<void> {
  // Browsers provide no cameras to pages with an insecure connection.
  const cameras: MediaDevices | undefined = navigator.mediaDevices
  if (!cameras) return console.error('MediaDevices interface not available.')
  try {
    const stream = await cameras.getUserMedia({ video: { facingMode: 'user', width: 1280, height: 720 } })
    const stop = (): void => {
      for (const track of stream.getTracks()) track.stop()
      video.srcObject = null
    }
    // The marker may have been removed before the user granted the permission.
    if (!plate.parent) return stop()
    plate.addEventListener('removed', stop)
    video.srcObject = stream
    await video.play()
  } catch (error) {
    if (plate.parent) console.error('Unable to access the camera/webcam.', error)
  }
}
