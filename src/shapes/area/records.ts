import { watch } from 'vue'
import { onChange } from '@/common/changes'
import { type PagedList, usePagedList } from '@/components/list/pagedList'
import { offer, onShow } from '@/runtime/page'
import { listSlot } from '@/store/slots'
import { all, guid, type Where, where } from '@/utils/where'
import type { AnyRow, Area } from './area'
import type { Place } from './place'

/** What a list needs to know of its area. A page that draws its own list tells no more. */
export type Listed = Pick<Area, 'entity' | 'api' | 'slot'> & { list: Pick<Area['list'], 'size' | 'order' | 'where' | 'query'> }

/** The records of an area, page by page, as they are after every change that a page above has made. */
export function useRecords<R extends AnyRow = AnyRow>(
  { entity, api, slot, list: settings }: Listed,
  at: Place,
  filters: () => (Where | undefined)[] = () => []
): PagedList<R> {
  const ask = async (query: object) => (await api.list(at.projectID, query)).map(entity.read) as R[]
  const list = usePagedList<R>(
    page =>
      ask({ ...settings.query?.(), where: all(settings.where?.(at), ...filters()), order: settings.order ?? 'CreatedTime desc', ...page }),
    settings.size
  )

  // The details and forms that this list opens find their record here, whatever other list was shown meanwhile.
  const published = listSlot<R>(slot)
  const publish = () => {
    published.rows = list.rows
  }
  onShow(publish)
  watch(() => list.rows, publish)

  onChange(async change => {
    if (change.kind === 'removed') list.remove(change.id)
    else if (change.kind === 'stale') {
      if (!list.rows.some(row => row.ID === change.id)) return
      const [row] = await ask({ where: where`ID=${guid(change.id)}` })
      if (row) list.replace(row)
    } else if (change.entity === entity.name) {
      if (change.kind === 'edited') list.replace(change.record as R)
      else await list.reload()
    }
  })
  offer({ handleResetUpScroll: list.reload })
  return list
}
