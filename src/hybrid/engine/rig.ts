import { Box3, Object3D, PerspectiveCamera, Vector3 } from 'three'

/** 0 turns around a point, 1 looks through a person's eyes, 2 follows the walking figure. */
export type CameraMode = 0 | 1 | 2

/** The cameras and what they hang on. Needs neither page nor graphics chip. */
export type Rig = ReturnType<typeof createRig>

export function createRig() {
  const pivot = new Object3D()
  const tilt = new Object3D()
  const arm = new Object3D()
  pivot.add(tilt.add(arm))
  return {
    mode: 0 as CameraMode,

    /** The orbit camera hangs on three nodes: the point it turns around with its yaw, the pitch, and the offset from the point. */
    pivot,
    tilt,
    arm,
    orbit: camera(),
    /** Distance of the home view, as a share of the scene's size. */
    homeDistance: 0.8,

    first: camera(),
    look: { yaw: 0, pitch: 0 },

    third: camera(),
    walk: { yaw: 0, pitch: 0, distance: 4000 },
    /** Present once the walking figure has been loaded: where its feet are, the camera's place behind it, and the figure itself. */
    walker: undefined as { feet: Object3D; shoulder: Object3D; figure: Object3D } | undefined,

    /** Box of everything loaded; all zero while there is nothing. */
    box: new Box3(new Vector3(), new Vector3()),
    /** The box's diagonal when the home view was last set; 0 before. Steps, speeds and clipping distances follow from it. */
    size: 0
  }
}

function camera(): PerspectiveCamera {
  const camera = new PerspectiveCamera(45, 1, 0.000001, 100000)
  camera.up.set(0, 0, 1)
  return camera
}

/** Turns a camera to look along a yaw and pitch: 0 and 0 look along +y, a positive pitch looks up. */
export const aim = (camera: PerspectiveCamera, yaw: number, pitch: number): void =>
  void camera.rotation.set(pitch + Math.PI / 2, 0, yaw, 'ZXY')

/** Puts the orbit camera where its rig holds it, looking at the pivot from the rig's axis; a sideways offset doesn't turn it. */
export function placeOrbit({ pivot, tilt, arm, orbit }: Rig): void {
  pivot.updateWorldMatrix(false, true)
  orbit.position.setFromMatrixPosition(arm.matrixWorld)
  const yaw = pivot.rotation.z
  const pitch = tilt.rotation.x
  // A pivot that lies behind the camera makes it turn round.
  if (arm.position.y > 0) aim(orbit, yaw + Math.PI, -pitch)
  else aim(orbit, yaw, pitch)
  orbit.up.set(0, 0, Math.cos(pitch) < 0 ? -1 : 1)
  orbit.updateMatrixWorld()
}
