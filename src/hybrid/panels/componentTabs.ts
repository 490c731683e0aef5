/** The records that are linked to an element, with a tab for each type. Some tabs are only shown if the element has such records. */
import { getProjectCadDrawing } from '@/api/Drawing'
import type { AnyRecord } from '@/api/endpoint'
import { getComponentFiles, getComponentPlans, getCostInfo, getRelationInfo } from '@/api/ModelViewer'
import { getIssueList } from '@/api/ProjectQSIndex'
import { conver } from '@/common/files'
import { type Codec, dateTime, day, days, money, people, person, phone, price } from '@/entities/codecs'
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { task } from '@/entities/task'
import { type Where, where } from '@/utils/where'
import type { SelectedElement } from '../scene/elements'
import { captionOf, created, creator, files, type Lines, textOf } from './lines'
import { elementsOf } from './pinned'

/**
 * One tab: `load` fetches the rows for an element and `lines` says how each of them is displayed.
 * `useComponent` decides by `table` whether the tab is offered, before anything is loaded.
 */
export interface ComponentTab {
  name: string
  /** The table that must contain records for the element. Without it, the tab is always shown. */
  table?: string
  load(project: string, element: SelectedElement): Promise<readonly AnyRecord[]>
  lines: Lines<AnyRecord>
}

/**
 * Reading and writing leave the raw value alone; only the display is converted. A missing size or
 * a numeric 0 shows as empty text.
 */
const size: Codec<unknown> = { read: raw => raw, write: raw => raw, show: bytes => (bytes ? conver(Number(bytes)) : '') }
/**
 * Only the first attached file counts. A record without files gives empty text.
 */
const suffix = ({ AnnexFile }: AnyRecord): string => parseList<FileRecord>(AnnexFile)[0]?.Suffix ?? ''

/**
 * Loads the records that are linked to an element. The server only searches for the IDs as text, so 25 also matches 125 or a coordinate.
 * The rows are therefore filtered again.
 */
async function linked(element: SelectedElement, list: (where: Where) => Promise<readonly AnyRecord[]>): Promise<readonly AnyRecord[]> {
  // The query tests the two IDs independently, while the filter wants both in the same entry. A
  // record linked to element 2 of model A and element 1 of model B contains "A" and "1", so the
  // query finds it for A/1, but the filter drops it.
  const { ModelID, ID } = element
  const records = await list(where`RelationComponent.Contains(${ModelID}) and RelationComponent.Contains(${ID})`)
  return records.filter(record => elementsOf(record).some(one => one.ModelID === ModelID && one.ID === ID))
}

const dayLength = 86_400_000
/** Returns the number of days, including the first and the last. */
const daysFrom = (start: string, end: string) => (record: AnyRecord) => {
  // If either date reads as empty, the result is empty text instead of a number.
  const [first, last] = [day.read(record[start]), day.read(record[end])]
  // From the 1st to the 3rd, the difference is 2 days, so the result is 3; the same day twice
  // gives 1. An end one day before the start gives 0.
  return first && last ? Math.round((Date.parse(last) - Date.parse(first)) / dayLength) + 1 : ''
}

/** Loads the records of a table that the server links to the element. */
const related =
  (table: string) =>
  async (ProjectID: string, { ID: glid, ModelID: modelID }: SelectedElement) => {
    // The answer is a list of groups, each with its own rows. A missing answer or group counts as
    // empty.
    const answer = (await getRelationInfo({ ProjectID, tableName: table, glid, modelID })) ?? []
    return answer
      .flatMap(({ RelationInfo }) => RelationInfo ?? [])
      .map(({ BaseData, SysUser }, n) => ({ ...BaseData, ID: BaseData?.ID ?? String(n), SysUser }) as AnyRecord)
  }
/**
 * Shared form for task records. The status is converted to a number before its text is looked up.
 */
const tasks: Lines<AnyRecord> = {
  title: captionOf,
  mark: ({ BasicTaskStatus }) => task.fields.BasicTaskStatus.show(Number(BasicTaskStatus)),
  facts: [['描述', 'Description'], ['负责人', 'SysUserInfo', people], ['计划时间', 'StartDateTime', days('EndDateTime')], files]
}
const documents: Lines<AnyRecord> = {
  title: textOf('Name'),
  mark: suffix,
  facts: [created, files]
}

/**
 * Tabs appear in this order, as filtering keeps it. A `table` must match the server's `TableName`
 * exactly, or its tab stays hidden.
 */
export const componentTabs: readonly ComponentTab[] = [
  {
    name: '构件量价',
    // The index replaces any ID the item has, because it comes after the spread. It identifies a
    // row only within this one result.
    load: async (ProjectID, { ID: glid, ModelID: modelID }) =>
      ((await getCostInfo({ ProjectID, glid, modelID })) ?? []).map((item, n) => ({ ...item, ID: String(n) })),
    lines: {
      title: textOf('InventoryName'),
      // Missing parts are left out along with their space: 12 and "m" give "12 m", but without a
      // quantity only "m" remains.
      mark: ({ Quantity, InventoryUnit }) => [Quantity, InventoryUnit].filter(Boolean).join(' '),
      facts: [
        ['项目编号', 'InventoryNo'],
        ['项目特征', 'InventoryFeature'],
        ['项目单位', 'InventoryUnit'],
        ['同类构件总量', 'GCSL'],
        ['构件工程量', 'Quantity'],
        ['综合单价', 'ZHDJ', price],
        ['合价', 'HJ', money()]
      ]
    }
  },
  {
    name: '相关问题',
    load: (id, element) => linked(element, where => getIssueList({ id, where })),
    lines: {
      title: textOf('Title'),
      mark: textOf('QSType'),
      facts: [creator, created, files]
    }
  },
  {
    name: '相关资料',
    // This request takes the model and the element as separate parameters, so its rows don't go
    // through `linked`.
    load: (ProjectID, { ModelID, ID: ComID }) => getComponentFiles({ ProjectID, ModelID, ComID }),
    lines: {
      title: textOf('Name'),
      mark: suffix,
      facts: [['更新时间', 'CreatedTime', dateTime], ['大小', 'Length', size], files]
    }
  },
  {
    name: '相关图纸',
    load: (ProjectInfo_ID, element) => linked(element, where => getProjectCadDrawing({ ProjectInfo_ID, where })),
    lines: {
      title: textOf('Name'),
      facts: [
        ['专业', 'ProjectCadDrawingClass.Name'],
        ['上传时间', 'CreatedTime', dateTime],
        ['大小', 'Length', size]
      ]
    }
  },
  {
    name: '人员信息',
    table: 'ProjectMembers',
    load: related('ProjectMembers'),
    lines: {
      // `related` keeps `SysUser` beside the fields of `BaseData`, which is why the name and the
      // phone number are read from there.
      title: ({ SysUser }) => person.read(SysUser).UserName,
      facts: [['电话', 'SysUser.Phone', phone]]
    }
  },
  {
    name: '进度计划',
    table: 'ProjectProcessPlans',
    // Plans have a request of their own instead of `related`. Both durations below are calculated
    // from the dates in its rows.
    load: (ProjectID, { ID: glid, ModelID: modelID }) => getComponentPlans({ ProjectID, glid, modelID }),
    lines: {
      title: textOf('Name'),
      mark: ({ ActualEnd }) => day.read(ActualEnd),
      facts: [
        ['计划开始时间', 'PlanStart', day],
        ['计划结束时间', 'PlanEnd', day],
        ['计划工期', daysFrom('PlanStart', 'PlanEnd')],
        ['实际开始时间', 'ActualStart', day],
        ['实际结束时间', 'ActualEnd', day],
        ['实际工期', daysFrom('ActualStart', 'ActualEnd')]
      ]
    }
  },
  { name: '过程资料', table: 'ProjectOthers', load: related('ProjectOthers'), lines: tasks },
  { name: '族库', table: 'ProjectFamilyLibraries', load: related('ProjectFamilyLibraries'), lines: documents },
  { name: '视频', table: 'ProjectOtherFiles', load: related('ProjectOtherFiles'), lines: documents }
]
