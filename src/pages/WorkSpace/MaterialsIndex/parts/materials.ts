/** Tracked elements and their earlier states. */
import { crud } from '@/api/crud'
import type { NamedRecord } from '@/api/endpoint'
import { GetMaterialTracking, GetProjectMaterialTrackingRecord } from '@/api/MaterialsIndex'
import { type Material, material, pastMaterial } from '@/entities/material'
import { openPage } from '@/runtime/stack'
import { defineRecordArea } from '@/shapes/area/area'
import type { Block } from '@/shapes/blocks/blocks'
import type { PageContext } from '@/shapes/pageContext'
import { defineSharedList } from '@/store/sharedLists'
import { openModels } from '../../parts/drawings'
import HistoryFilter from './HistoryFilter.vue'
import StateMark from './StateMark.vue'

const folder = '/pages/WorkSpace/MaterialsIndex'
/**
 * Both areas below spread this object, so they use the same shared list and page folder.
 */
const shared = {
  name: '材料跟踪',
  sharedList: defineSharedList('projectManagement', 'SET_BIDPLANLIST', 'BidPlanList'),
  pages: { folder }
}
/**
 * The viewer takes a list of elements, so the single one is wrapped in an array. `ComponentID`
 * identifies it within its model and is passed as `ID`.
 */
const openElement = ({ ModelID, ComponentID: ID, Name }: Material, { project }: PageContext) => openModels(Name, project, [{ ModelID, ID }])
/**
 * Both areas show these blocks on their detail pages. The model row has a fixed text instead of a
 * value, and a tap on it runs `openElement`.
 */
const blocks: Block<Material>[] = [
  {
    subject: 'Name',
    rows: [
      ['状态', 'StateName', StateMark],
      ['模板名称', 'TemplateName'],
      ['楼层', 'Floor'],
      ['类别', 'Family'],
      ['跟踪人', 'CreatedUserInfo'],
      ['跟踪时间', 'CreatedTime'],
      ['模型', () => '查看模型', undefined, { go: openElement }]
    ]
  }
]

/**
 * `crud` gets just the function that fetches, as this area neither adds, edits nor deletes
 * elements.
 */
export const materials = defineRecordArea(material, { ...shared, api: crud(GetMaterialTracking), list: { card: [], size: 50 }, blocks })
/**
 * The cards read `CurrentStateName`, while the shared blocks read `StateName`, so the list and the
 * detail page take the state from different fields.
 */
export const pastMaterials = defineRecordArea(pastMaterial, {
  ...shared,
  api: crud(GetProjectMaterialTrackingRecord),
  list: {
    title: '历史记录',
    head: HistoryFilter,
    card: [
      {
        subject: 'Name',
        rows: [
          ['状态', 'CurrentStateName', StateMark],
          ['楼层', 'Floor'],
          ['跟踪时间', 'CreatedTime']
        ]
      }
    ],
    // Current and past elements share one detail page, and `isPast` in the query tells it which of
    // the two areas the ID belongs to.
    opens: ({ ID: itemId }, { project: proId }) => openPage(`${folder}/Detail`, { proId, itemId, isPast: true })
  },
  blocks
})

/** The states of a template, in the order in which an element passes them. */
export interface Template extends NamedRecord {
  /**
   * Optional, so code that collects states must cope with a template that has none.
   */
  ProjectMaterialTrackingTemplateState?: { StateID: string; Name: string }[]
}
