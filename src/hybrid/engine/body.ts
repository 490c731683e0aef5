import { Box3, Matrix4, Triangle, Vector3 } from 'three'
import type { Engine } from './engine'

/** Room that the figure needs in the direction in which it looks: half a metre before and behind, and up from its knees. */
const room = new Box3(new Vector3(-300, -500, 600), new Vector3(300, 500, 1700))

/** Whether anything of the model that is shown stands in the figure's room. */
export function touchesModel({ models, commands, rig }: Engine): boolean {
  const place = new Matrix4().makeRotationZ(rig.walk.yaw).setPosition(rig.walk.feet)
  const near = room.clone().applyMatrix4(place)
  const box = new Box3()
  const keys = models.packages.flatMap(({ tag, meshes }) =>
    meshes.flatMap(mesh => {
      if (!mesh) return []
      const reaches = (ordinal: number): boolean =>
        !mesh.table.hidden[ordinal] && mesh.box(ordinal, box).applyMatrix4(mesh.node.matrixWorld).intersectsBox(near)
      return Array.from(mesh.source.ids).flatMap((id, ordinal) => (reaches(ordinal) ? [`${tag}_${id}`] : []))
    })
  )
  if (!keys.length) return false

  const corners = commands.GetMeshById(keys.join('#'))
  const back = place.invert()
  const corner = (at: number): Vector3 => new Vector3().fromArray(corners, at).applyMatrix4(back)
  for (let at = 0; at < corners.length; at += 9) {
    if (room.intersectsTriangle(new Triangle(corner(at), corner(at + 3), corner(at + 6)))) return true
  }
  return false
}
