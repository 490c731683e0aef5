/** Links elements of the model to records on the server. */
import type { AnyRecord } from '@/api/endpoint'
import { linkElements } from '@/api/ModelDesk'
import type { ElementName } from '@/common/elements'
import { parseList } from '@/entities/json'
import type { SelectedElement } from '../scene/elements'
import { ZM } from './library/messages'
import { Token } from './library/navigation'
import { receive } from './library/received'

/** How `LinkModel` links elements to a record. */
export const links = {
  /** Replaces the linked elements by the selected ones. */
  selected: 0,
  /** Adds the selected elements. */
  addSelected: 1,
  /** Replaces the linked elements by those that the tree shows. */
  filtered: 2,
  /** Adds the elements that the tree shows. */
  addFiltered: 3,
  /** Removes all elements. */
  none: 4
} as const
type LinkType = (typeof links)[keyof typeof links]

export interface LinkOptions {
  /** The field of the record that contains the elements. */
  field?: 'RelationComponent' | 'RelationModel'
  /** For a series of records. Only the first one reports errors; the caller reports the result of the others. */
  IsFirst?: boolean
  IsArr?: boolean
}

/** The page with the open models. On other pages, the functions may return `undefined`. */
interface Chooser {
  GetSelected(): readonly ElementName[] | undefined
  GetFilteredComponent(): readonly ElementName[] | undefined
}

const without = (elements: readonly ElementName[], others: readonly ElementName[]): ElementName[] =>
  elements.filter(({ ModelID, ID }) => !others.some(other => other.ModelID === ModelID && other.ID === ID))

export const createLinks = (ProjectID: string, model: Chooser) => {
  /** Resolves to the linked elements, which it also stores in the record, or to `undefined` if there was nothing to link. */
  async function LinkModel(
    type: LinkType,
    record: Partial<AnyRecord>,
    list: string,
    { field = 'RelationComponent', IsFirst = true, IsArr = false }: LinkOptions = {}
  ): Promise<readonly ElementName[] | undefined> {
    if (!record.ID) return void ZM.danger('请选择要关联模型的选项！')
    const isFiltered = type === links.filtered || type === links.addFiltered
    const isAdded = type === links.addSelected || type === links.addFiltered
    const chosen = type === links.none ? [] : ((isFiltered ? model.GetFilteredComponent() : model.GetSelected()) ?? [])
    if (!chosen.length && type !== links.none) {
      if (IsFirst) ZM.danger('请选择模型构件！')
      return
    }
    const linked = parseList<SelectedElement>(record[field])
    const elements = [...chosen, ...(isAdded ? without(linked, chosen) : [])]
    // Others may have linked further elements since the record was loaded. A server that doesn't know the changes takes the whole list, which
    // is also the way to remove all elements.
    const changes = type === links.none ? {} : { Added: without(chosen, linked), Removed: without(linked, elements) }
    const texts = Object.fromEntries(Object.entries({ [field]: elements, ...changes }).map(([name, list]) => [name, JSON.stringify(list)]))
    receive(await linkElements({ ...texts, NavToken: Token.Get() }, { ProjectID, list, ID: record.ID }), record.ID)
    // The page may link the same record again.
    record[field] = texts[field]
    if (!IsArr) ZM.success(type === links.none ? '构件已取消关联！' : '构件已关联！')
    return elements
  }
  return {
    /** Links elements to a record on the server; `links` has the possible types. */
    LinkModel,
    /** Links the elements that a change replaces to its record. */
    LinkBeforeModel: (type: LinkType, record: Partial<AnyRecord>, list: string, options?: LinkOptions) =>
      LinkModel(type, record, list, { ...options, field: 'RelationModel' })
  }
}
