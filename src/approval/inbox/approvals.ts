/** Loads a list of approvals, and updates it after each decision. */
import { type Ref, watch } from 'vue'
import { GetSystemWorkFlowInstance } from '@/api/ApprovalFormList'
import { onChange } from '@/common/changes'
import { type PagedList, usePagedList } from '@/components/list/pagedList'
import type { ApprovalRow } from '@/entities/workflow'
import { onReturn } from '@/runtime/page'
import { defineSharedList, publishRows } from '@/store/sharedLists'
import { combineFilters, type Where, where } from '@/utils/where'

export type InboxRow = ApprovalRow & { ID: string }

const sharedLists = {
  SET_VERIFYPROCEDURELIST: defineSharedList<InboxRow>('PersonMid', 'SET_VERIFYPROCEDURELIST', 'VerifyProcedureList'),
  SET_APPROVALFORMLIST: defineSharedList<InboxRow>('WebOA', 'SET_APPROVALFORMLIST', 'ApprovalFormList')
}
export type InboxListName = keyof typeof sharedLists

export interface InboxQuery {
  /** One of `inboxTypes`. */
  type: number
  /** 0 for a project, 1 for an organisation. */
  level: 0 | 1
  opID: string
  where: Where
  /** Searches the titles. */
  name: string
}

export function useApprovals(query: Readonly<Ref<InboxQuery>>, listName: InboxListName): PagedList<InboxRow> {
  const fetchRows = async (more: object, quiet = false): Promise<InboxRow[]> =>
    (await GetSystemWorkFlowInstance({ ...query.value, ...more }, { quiet })).map(row => ({ ...row, ID: row.InstanceID }))
  const list = usePagedList(page => fetchRows(page), 15)
  watch(query, () => list.reload(), { immediate: true })
  // Other users may have started approvals meanwhile.
  onReturn(() => list.reload(true))

  publishRows(sharedLists[listName], () => list.rows)

  // A decision moves an approval to another list. Only this row is refetched, so that the scroll position stays.
  onChange(async change => {
    if (change.kind !== 'stale' && change.kind !== 'removed') return
    await list.refetch(
      row => [row.ID, row.PrimaryKeyValue].includes(change.id),
      () => fetchRows({ where: combineFilters(query.value.where, where`PrimaryKeyValue=${change.id}`) }, true)
    )
  })
  return list
}
