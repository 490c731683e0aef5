/*
 * Shows the records of one tender in five tabs, each with its own endpoint and detail page. The
 * tender's ID comes from the page's query. A tapped card hands its whole record to the detail page
 * as JSON, so that page needn't load it again.
 */
import { getProjectAwardedContract, getProjectBidFile, getProjectBidNotice, getProjectBidOpen } from '@/api/BidIndex'
import type { AnyRecord } from '@/api/endpoint'
import { openPage } from '@/runtime/stack'
import { addedBy } from '@/shapes/blocks/blocks'
import type { PageContext } from '@/shapes/pageContext'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { combineFilters, guid, type Where, where } from '@/utils/where'

/** A tab with one record type of a tender, newest first. */
const tab = (
  text: string,
  load: (...args: Parameters<typeof getProjectBidFile>) => Promise<AnyRecord[]>,
  page: string,
  filter?: Where,
  extra?: object
) =>
  defineCards({
    text,
    size: 12,
    // Both file tabs use the same endpoint and differ only by `filter`. The project is passed
    // apart from the conditions, as the second argument.
    load: ({ project: ProjectInfo_ID, query }: PageContext, paging) =>
      load(
        { where: combineFilters(where`ProjectBidStart.ID=${guid(query.itemId)}`, filter), order: 'CreatedTime desc', ...paging },
        { ProjectInfo_ID }
      ),
    card: [{ subject: ({ Title, Name }: AnyRecord) => Title ?? Name, who: addedBy }],
    // `extra` comes last, so its `sex` wins over a field of that name in the record. Without
    // `extra`, the spread adds nothing.
    opens: record => openPage(`/pages/WorkSpace/BidIndex/${page}`, { item: JSON.stringify({ ...record, ...extra }) })
  })
/** `sex` is the query parameter by which the detail page knows the type of the file. */
const files = (kind: string, sex: number) => tab(kind, getProjectBidFile, 'ProjectBidFile_Detail', where`FileType=${kind}`, { sex })

export default defineSheet({
  // This `tab` is the parameter, not the function above. The title is empty while there is no tab.
  title: (_, tab) => tab ?? '',
  tabs: [
    files('招标过程文件', 0),
    files('招标成果文件', 1),
    tab('开评标', getProjectBidOpen, 'ProjectBidOpen_Detail'),
    tab('中标公告', getProjectBidNotice, 'ProjectBidNotice_Detail'),
    tab('中标合同', getProjectAwardedContract, 'ProjectAwardedContract_Detail')
  ]
})
