import { getAllTree } from '@/api/ModelViewer'
import type { Scene } from '../scene/scene'

/** Loads the directory trees of all open models. After that, the walking figure can pass through doors. */
export async function fillTrees({ project, models, tree, commands }: Scene): Promise<void> {
  const list = models.list.value
  const trees = await Promise.all(list.map(({ ID }) => getAllTree({ ProjectID: project, modelID: ID }, { quiet: true })))
  tree.fill(new Map(list.map(({ ID }, n) => [ID, trees[n] ?? []])))
  commands.CollisionFilter(tree.doors().join('#'))
}
