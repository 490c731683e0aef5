import type { AnyRecord } from '@/api/endpoint'
import type { Query } from '@/runtime/address'
import { openPage } from '@/runtime/stack'
import { handOver } from '@/store/handed'

/** Opens a notice of the organisation, or with the query of a project (`projectQuery`) one of that project. */
export function openNotice(notice: AnyRecord, project?: Query): void {
  handOver('NotificationDetail', notice)
  openPage('/pagesOA/Other/Notification/Detail', { ...project, itemId: notice.ID })
}
