import type { AnyRecord } from '@/api/endpoint'
import { openPage } from '@/runtime/stack'
import { handOver } from '@/store/handed'

/** A notice of the organisation or of a project. */
export function openNotice(notice: AnyRecord): void {
  handOver('NotificationDetail', notice)
  openPage('/pagesOA/Other/Notification/Detail', { itemId: notice.ID })
}
