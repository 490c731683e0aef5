import { Box3, Object3D, PerspectiveCamera, type Ray, Vector3 } from 'three'

/** 0 orbits around a point, 1 is the first-person camera, 2 the third-person camera behind the walking figure. */
export type CameraMode = 0 | 1 | 2

/** The cameras and their positions. Depends on neither the page nor WebGL. */
export type Rig = ReturnType<typeof createRig>

/** Height of the third-person camera above the figure's feet. */
export const HEAD = 1700

export function createRig() {
  const pivot = new Object3D()
  const tilt = new Object3D()
  const arm = new Object3D()
  pivot.add(tilt.add(arm))
  return {
    mode: 0 as CameraMode,

    /** The orbit camera is attached to three nodes: the pivot with the yaw, the pitch, and the offset from the pivot. */
    pivot,
    tilt,
    arm,
    orbit: camera(),
    /** Distance of the camera in the home view, as a share of the scene's size. */
    homeDistance: 0.8,

    first: camera(),
    look: { yaw: 0, pitch: 0 },

    third: camera(),
    walk: { yaw: 0, pitch: 0, distance: 4000, feet: new Vector3() },
    /** The walking figure. `undefined` until it is loaded. */
    figure: undefined as Object3D | undefined,

    /** Bounding box of everything that is loaded. All zeros if the scene is empty. */
    box: new Box3(new Vector3(), new Vector3()),
    /** Diagonal of the box when the home view was last set; 0 before that. Steps, speeds and clipping distances depend on it. */
    size: 0,
    /** The box when the home view was last set. Dragging moves the view across its floor. */
    floor: undefined as Box3 | undefined
  }
}

function camera(): PerspectiveCamera {
  const camera = new PerspectiveCamera(45, 1, 0.000001, 100000)
  camera.up.set(0, 0, 1)
  return camera
}

/** Sets the direction of a camera. With yaw and pitch 0 it looks along +y; a positive pitch looks up. */
function aim(camera: PerspectiveCamera, yaw: number, pitch: number): void {
  camera.rotation.set(pitch + Math.PI / 2, 0, yaw, 'ZXY')
  camera.updateMatrixWorld()
}

function clipAt(camera: PerspectiveCamera, near: number, far: number): void {
  camera.near = near
  camera.far = far
  camera.updateProjectionMatrix()
}

/** Limits the near plane, so that walkers see what is directly in front of them even on a large site. */
const clipWalk = (camera: PerspectiveCamera, size: number): void => clipAt(camera, Math.min(size / 1000, 100), size * 1e6)

/** Positions the orbit camera. It looks in the direction of the pivot; a sideways offset doesn't rotate it. */
export function placeOrbit({ pivot, tilt, arm, orbit, size }: Rig): void {
  pivot.updateWorldMatrix(false, true)
  orbit.position.setFromMatrixPosition(arm.matrixWorld)
  const yaw = pivot.rotation.z
  const pitch = tilt.rotation.x
  orbit.up.z = Math.cos(pitch) < 0 ? -1 : 1
  // If the pivot is behind the camera, the camera turns round.
  if (arm.position.y > 0) aim(orbit, yaw + Math.PI, -pitch)
  else aim(orbit, yaw, pitch)
  // On a large site, the near plane would otherwise clip elements close to the camera.
  const near = Math.min(size / 1000, Math.max(1, arm.position.length() / 10))
  if (near && near !== orbit.near) clipAt(orbit, near, orbit.far)
}

/** Returns the position of the walking figure's head. */
export const headOf = ({ walk: { feet } }: Rig): Vector3 => feet.clone().setZ(feet.z + HEAD)

export const placeFirst = ({ first, look }: Rig): void => aim(first, look.yaw, look.pitch)

/** Positions the figure, and the third-person camera behind it at the height of its head. */
export function follow({ figure, third, walk }: Rig): void {
  if (!figure) return
  const { feet, yaw, pitch, distance } = walk
  figure.position.copy(feet)
  figure.rotation.y = yaw + Math.PI
  third.position.set(feet.x + distance * Math.sin(yaw), feet.y - distance * Math.cos(yaw), feet.z + HEAD)
  aim(third, yaw, pitch)
}

/** Updates the camera of the current mode after its position or direction has changed. */
export const placeCamera = (rig: Rig): void => ({ 0: placeOrbit, 1: placeFirst, 2: follow })[rig.mode](rig)

/** Sets the home view of all three cameras. Does nothing if the scene is empty. */
export function resetCameras(rig: Rig): void {
  const { box, pivot, arm, orbit, first, third, look, walk } = rig
  const size = diagonal(box)
  if (!size) return
  rig.size = size
  rig.floor = box.clone()
  clipAt(orbit, size / 1000, size * 1e6)
  for (const camera of [first, third]) clipWalk(camera, size)
  const centre = box.getCenter(new Vector3())
  const distance = size * rig.homeDistance

  pivot.position.copy(centre)
  arm.position.set(0, -distance, 0)
  turn(rig, -Math.PI / 4, -Math.PI / 4)
  placeOrbit(rig)

  Object.assign(look, { yaw: 0, pitch: 0 })
  first.position.set(centre.x, box.min.y + 2000, centre.z)
  placeFirst(rig)

  Object.assign(walk, { yaw: 0, pitch: 0 })
  third.position.set(centre.x, centre.y - distance, centre.z)
  aim(third, 0, 0)
  follow(rig)
}

export const diagonal = (box: Box3): number => box.getSize(new Vector3()).length()

function turn({ pivot, tilt }: Rig, yaw: number, pitch: number): void {
  pivot.rotation.z = yaw
  tilt.rotation.x = pitch
}

const quarter = Math.PI / 2
/** For each side, the yaw and pitch of the view, and the position of the first-person camera relative to the centre. */
const sides: Record<string, { yaw: number; pitch: number; from: [number, number, number] }> = {
  front: { yaw: 0, pitch: 0, from: [0, -1, 0] },
  back: { yaw: Math.PI, pitch: 0, from: [0, 1, 0] },
  left: { yaw: -quarter, pitch: 0, from: [-1, 0, 0] },
  right: { yaw: quarter, pitch: 0, from: [1, 0, 0] },
  top: { yaw: 0, pitch: -quarter, from: [0, 0, 1] },
  bottom: { yaw: 0, pitch: quarter, from: [0, 0, -1] }
}

/**
 * Looks from one side ("front", "back", "left", "right", "top" or "bottom") at the pivot, or in first person at the whole scene, from the
 * home distance. An unknown side only resets the distance.
 */
export function lookFrom(rig: Rig, side: string): void {
  const to = sides[side]
  if (rig.mode === 0) {
    rig.arm.position.set(0, -rig.size * rig.homeDistance, 0)
    if (to) turn(rig, to.yaw, to.pitch)
    placeOrbit(rig)
  } else if (rig.mode === 1) {
    rig.size = diagonal(rig.box) || rig.size
    clipWalk(rig.first, rig.size)
    if (!to) return
    rig.box.getCenter(rig.first.position).addScaledVector(new Vector3(...to.from), rig.size * rig.homeDistance)
    // Not exactly up or down, so that a drag can still turn the head.
    Object.assign(rig.look, { yaw: to.yaw, pitch: to.pitch * 0.99 })
    placeFirst(rig)
  }
}

/** Moves the pivot of the orbit camera without moving the camera, which turns round to a pivot behind it. */
export function movePivot(rig: Rig, point: Vector3): void {
  const { pivot, tilt, arm, orbit } = rig
  pivot.position.copy(point)
  pivot.updateWorldMatrix(false, true)
  const { x, y, z } = tilt.worldToLocal(orbit.position.clone())
  if (y > 0) {
    turn(rig, pivot.rotation.z + Math.PI, -tilt.rotation.x)
    arm.position.set(-x, -y, z)
  } else arm.position.set(x, y, z)
  placeOrbit(rig)
}

/** The position and direction of a camera in five numbers, see `getView`. */
export type View = [number, number, number, number, number]

/** Orbit: offset from the pivot, pitch, yaw. First person: eyes, yaw, pitch. Third person: feet, yaw, pitch. */
export function getView({ mode, pivot, tilt, arm, first, look, walk }: Rig): View {
  if (mode === 0) return [...arm.position.toArray(), tilt.rotation.x, pivot.rotation.z]
  if (mode === 1) return [...first.position.toArray(), look.yaw, look.pitch]
  return [...walk.feet.toArray(), walk.yaw, walk.pitch]
}

export function setView(rig: Rig, [x, y, z, a, b]: View): void {
  if (rig.mode === 0) {
    rig.arm.position.set(x, y, z)
    turn(rig, b, a)
  } else {
    const [position, head] = rig.mode === 1 ? [rig.first.position, rig.look] : [rig.walk.feet, rig.walk]
    position.set(x, y, z)
    Object.assign(head, { yaw: a, pitch: b })
  }
  placeCamera(rig)
}

/** Returns the point where a downward ray meets the scene's floor, raised to `height`. */
export function meetFloor({ floor }: Rig, { origin, direction }: Ray, height: number): Vector3 | undefined {
  const way = (height - origin.z) / direction.z
  if (!floor || !(way >= 0) || direction.z >= 0) return
  const { x, y } = origin.clone().addScaledVector(direction, way)
  if (x >= floor.min.x && x <= floor.max.x && y >= floor.min.y && y <= floor.max.y) return new Vector3(x, y, height)
}
