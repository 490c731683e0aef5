/** Elements of the demo model that records are pinned to in the viewer. */
import { tower } from '../../../../scripts/models-tower'
import type { Site } from '../../fill'
import { pickCyclic } from '../../make'
import { towerModel } from '../drawings'

export const elements = tower.meshes.flatMap(({ parts }) => parts)
export const front = elements.filter(({ kind, at: [, y] }) => kind === '幕墙' && y < 0)

/** A camera that looks down at a point from the front left, at this distance in millimetres. */
export const viewFrom = (distance: number): string => `0,${-distance},0,${-Math.PI / 4},${-Math.PI / 4}`

export const centreOf = ({ at, size }: (typeof elements)[number]): number[] => at.map((start, axis) => start + (size[axis] ?? 0) / 2)

/** The fields of a record that is pinned to an element of the building's front. */
export function pin(site: Site, turn: number): { RelationComponent: string; HasRelationComponent: true } {
  const element = pickCyclic(front, turn * 11)
  const place = { ID: String(element.id), ViewPos: viewFrom(24_000), currentPos: centreOf(element).join() }
  return { RelationComponent: JSON.stringify([{ ...towerModel(site), ...place }]), HasRelationComponent: true }
}
