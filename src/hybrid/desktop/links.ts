/** Says on the server which elements a record is about. */
import type { AnyRecord } from '@/api/endpoint'
import { linkElements } from '@/api/ModelDesk'
import type { ElementName } from '@/common/elements'
import { parseList } from '@/entities/json'
import type { SelectedElement } from '../scene/elements'
import { ZM } from './library/messages'
import { Token } from './library/navigation'

/** Those that are chosen, or those that the tree leaves in sight; alone, or beside those of before. */
export const links = { selected: 0, addSelected: 1, filtered: 2, addFiltered: 3, none: 4 } as const
export type LinkType = (typeof links)[keyof typeof links]

export interface LinkOptions {
  /** The field that names the elements. */
  field?: 'RelationComponent' | 'RelationModel'
  /** Where several records are linked one after the other, only the first complains, and their caller tells how it went. */
  IsFirst?: boolean
  IsArr?: boolean
}

/** The page whose models are open; other pages may find none. */
interface Chooser {
  GetSelected(): readonly ElementName[] | undefined
  GetFilteredComponent(): readonly ElementName[] | undefined
}

export const createLinks = (ProjectID: string, model: Chooser) => {
  /** Answers the elements, or nothing when there was nothing to link. */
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
    const elements = [...chosen, ...(isAdded ? parseList<SelectedElement>(record[field]) : [])]
    await linkElements({ [field]: JSON.stringify(elements), NavToken: Token.Get() }, { ProjectID, list, ID: record.ID })
    if (!IsArr) ZM.success(type === links.none ? '构件已取消关联！' : '构件已关联！')
    return elements
  }
  return {
    LinkModel,
    /** The elements as they were before a change. */
    LinkBeforeModel: (type: LinkType, record: Partial<AnyRecord>, list: string, options?: LinkOptions) =>
      LinkModel(type, record, list, { ...options, field: 'RelationModel' })
  }
}
