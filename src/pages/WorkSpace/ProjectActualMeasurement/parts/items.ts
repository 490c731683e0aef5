/** The check items of a measurement, with their readings. */
import * as api from '@/api/ActualMeasurementItem'
import { crud } from '@/api/crud'
import { emitChange } from '@/common/changes'
import { type CheckItem, checkItem, checkWays, passRate, percentOf, type Reading } from '@/entities/measurement'
import { openPage } from '@/runtime/stack'
import { defineRecordArea } from '@/shapes/area/area'
import type { PageContext } from '@/shapes/pageContext'
import { defineSharedList } from '@/store/sharedLists'
import { guid, where } from '@/utils/where'

/**
 * Shared by the pages of the area and the two functions that open pages below.
 */
const pages = '/pages/WorkSpace/ProjectActualMeasurement'

/**
 * There is no request for adding, hence the undefined in crud; new items come from the page that
 * openAddItems opens. The condition keeps the items of the measurement given as itemID in the
 * query whose ValueType is at least 0. An item without a ValueType is looked up in checkWays as
 * -1.
 */
export const items = defineRecordArea(checkItem, {
  name: '检查数据',
  api: crud(api.ProjectActualMeasurementItem, undefined, api.PutProjectActualMeasurementItem, api.DelProjectActualMeasurementItem),
  sharedList: defineSharedList('projectManagement', 'SET_CHECKDATAENTRYLIST', 'CheckDataEntryList'),
  pages: { folder: pages, detail: 'InspectActualMeasurementDetail' },
  list: {
    title: '检查数据录入',
    // For the others, it isn't specified how they are checked.
    where: at => where`ProjectActualMeasurement_ID=${guid(at.query.itemID)} And ValueType>=${0}`,
    card: [
      {
        subject: 'Name',
        figures: [['合格率(%)', item => percentOf(passRate(item))]],
        rows: [
          ['检查数量', ({ ProjectActualMeasurementRecoreds }) => ProjectActualMeasurementRecoreds.length],
          ['检查方式', ({ ValueType }) => checkWays[ValueType ?? -1]]
        ]
      }
    ],
    empty: '暂无相关数据'
  },
  blocks: []
})

/**
 * Here itemId carries the ID of the measurement, taken from the query, since the new items don't
 * exist yet. In openReading it carries the ID of a check item.
 */
export const openAddItems = (at: PageContext): void => openPage(`${pages}/AddRecord`, { proId: at.project, itemId: at.query.itemID })
/**
 * With a reading, the page opens as 'edit' and gets the reading's ID; without one, it opens as
 * 'add' and the ID is missing from the query.
 */
export const openReading = (at: PageContext, item: CheckItem, reading?: Reading): void =>
  openPage(`${pages}/AddInspectActualMeasurement`, {
    pageType: reading ? 'edit' : 'add',
    proId: at.project,
    itemId: item.ID,
    ...(reading && { ActualMeasurementRecoredsID: reading.ID })
  })

/** The list of measurements shows their pass rates, which change with the item. */
export const refreshMeasurement = ({ ProjectActualMeasurement_ID: id }: CheckItem): void => emitChange({ kind: 'stale', id })

/** Open pages fetch the item with its new readings. */
export function refreshItem(item: CheckItem): void {
  // Two changes are announced, because the readings affect two records: first the item itself,
  // then the measurement it belongs to, whose pass rate depends on them.
  emitChange({ kind: 'stale', id: item.ID })
  refreshMeasurement(item)
}
