import { getAllTree } from '@/api/ModelViewer'
import type { Scene } from '../scene/scene'

/** Fetches the directory trees of all open models. From then on the walking figure passes their doors. */
export async function fillTrees({ project, models, tree, commands }: Scene): Promise<void> {
  const list = models.list.value
  const trees = await Promise.all(list.map(({ ID }) => getAllTree({ ProjectID: project, modelID: ID }, { quiet: true })))
  tree.fill(new Map(list.map(({ ID }, n) => [ID, trees[n] ?? []])))
  commands.CollisionFilter(tree.doors().join('#'))
}
