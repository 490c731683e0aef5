/** Shows elements, and first offers to open their models if necessary. */
import { getModelRecords } from '@/api/ModelViewer'
import { showConfirm } from '@/runtime/dialogs'
import { type Given, listOf, type SelectedElement } from '../scene/elements'
import type { Scene } from '../scene/scene'

let question: Promise<boolean> | undefined
/** Asks whether to open further models, once for a double click. `isAlone` is true if all other elements will be hidden. */
export function askToOpen(isAlone: boolean): Promise<boolean> {
  question ??= showConfirm({
    title: isAlone ? '该模型未打开，是否打开并只显示关联模式？' : '该模型未打开，是否打开并高亮构件？',
    confirmText: '打开模型'
  }).finally(() => {
    question = undefined
  })
  return question
}

/** Offers to open the missing models in addition to the open ones. Resolves to whether the elements can be shown. */
async function openModels({ project, models, open }: Scene, elements: readonly SelectedElement[], isAlone = false): Promise<boolean> {
  const missing = [...new Set(elements.map(({ ModelID }) => ModelID))].filter(ID => !models.slotOf(ID))
  if (!missing.length) return true
  if (!(await askToOpen(isAlone))) return false
  await open(await getModelRecords(project, missing))
  return true
}

/** Marks elements, and restores the view in which the last of them was selected. */
export async function highLight(scene: Scene, given: Given<SelectedElement>, colour?: string): Promise<void> {
  const elements = listOf(given)
  if (await openModels(scene, elements)) scene.highlight.OnShowPosition(elements, colour)
}

/** Hides all elements except the given ones. */
export async function displayOnly(scene: Scene, given: Given<SelectedElement>): Promise<void> {
  const elements = listOf(given)
  if (await openModels(scene, elements, true)) scene.SetElementVisibleAll(elements)
}
