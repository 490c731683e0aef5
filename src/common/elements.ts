/** Writes and reads the elements in the URL of a viewer page: "MODEL_12_13,MODEL_5". */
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

/** Parses the elements of a URL. Invalid parts are ignored. */
export const readElements = (text: string): ElementName[] =>
  text.split(',').flatMap(model => {
    const [ModelID = '', ...numbers] = model.split('_')
    return isGuid(ModelID) ? numbers.filter(ID => /^\d+$/.test(ID)).map(ID => ({ ModelID, ID })) : []
  })
