import type { CallOptions } from '@/api/endpoint'
import { changedID, onChange } from '@/common/changes'
import { type PagedList, usePagedList } from '@/components/list/pagedList'
import { offer } from '@/runtime/page'
import { publishRows, type SharedList } from '@/store/sharedLists'
import { combineFilters, guid, type Where, where } from '@/utils/where'
import type { PageContext } from '../pageContext'
import type { AnyRow, Area, List } from './area'

/** The part of an area that its list needs. Pages with a list of their own can pass it, too. */
export type Listed = Pick<Area, 'entity' | 'api' | 'sharedList'> & {
  list?: Pick<List<never>, 'size' | 'order' | 'where' | 'query' | 'inner'>
}

/** Returns the paginated records of an area. The list follows all change events. */
export function useRecords<R extends AnyRow = AnyRow>(
  { entity, api, sharedList, list: settings = {} }: Listed,
  at: PageContext,
  filters: () => (Where | undefined)[] = () => []
): PagedList<R> {
  const fetchRows = async (query: object, options?: CallOptions) => ((await api.list?.(at, query, options)) ?? []).map(entity.read) as R[]
  const toQuery = async (further?: Where) => ({
    ...(await settings.query?.(at)),
    order: (settings.order ?? 'CreatedTime desc') || undefined,
    where: combineFilters(settings.where?.(at), ...filters(), further)
  })
  const list = usePagedList<R>(async page => fetchRows({ ...(await toQuery()), ...(Number.isFinite(page.take) && page) }), settings.size)

  // Details and forms that are opened from this list find their record here.
  publishRows(sharedList as SharedList<R>, () => list.rows)

  const renew = (id: string) =>
    list.refetch(
      row => row.ID === id,
      // Some endpoints ignore the filter and return the whole list.
      async () => (await fetchRows(await toQuery(where`ID=${guid(id)}`), { quiet: true })).filter(row => row.ID === id)
    )
  onChange(async change => {
    if ('entity' in change && change.entity !== entity.name) return
    // The new record may be nested in one that is already listed.
    if (change.kind === 'added') return void (await list.reload(Boolean(settings.inner && entity.write(change.record).Parent_ID)))
    const isListed = list.rows.some(row => row.ID === changedID(change))
    // Nested records are loaded with their parent.
    if (change.kind === 'arranged' || (settings.inner && !isListed)) await list.reload(true)
    else if (change.kind === 'removed') list.remove(change.id)
    else if (change.kind === 'stale') await (isListed && renew(change.id))
    else {
      list.replace(change.record as R)
      // The record may no longer match the selected tab, or match it now.
      if (filters().some(Boolean)) await renew(change.record.ID)
    }
  })
  offer({ handleResetUpScroll: list.reload })
  return list
}
