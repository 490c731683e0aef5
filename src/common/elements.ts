/** Elements of models, as the address of a viewer page names them: "MODEL_12_13,MODEL_5". */
import { isGuid } from '@/utils/where'

export interface ElementName {
  ModelID: string
  /** The element's number within its model. */
  ID: string
}

export function writeElements(elements: readonly ElementName[]): string {
  const models = new Map<string, string[]>()
  for (const { ModelID, ID } of elements) models.set(ModelID, [...(models.get(ModelID) ?? [ModelID]), ID])
  return [...models.values()].map(parts => parts.join('_')).join()
}

/** Reads such a text, and leaves out whatever else stands in it. */
export const readElements = (text: string): ElementName[] =>
  text.split(',').flatMap(model => {
    const [ModelID = '', ...numbers] = model.split('_')
    return isGuid(ModelID) ? numbers.filter(ID => /^\d+$/.test(ID)).map(ID => ({ ModelID, ID })) : []
  })
