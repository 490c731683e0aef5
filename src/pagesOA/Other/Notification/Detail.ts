/*
 * Shows one notice with its publisher, content and files, taken from the previous page or
 * requested by its ID.
 */
import type { AnyRecord } from '@/api/endpoint'
import { getProjectNotification } from '@/api/OrzContractIndex'
import { GetOrzProjectNotification } from '@/api/UserCenter'
import { dateTime } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { handed } from '@/store/handed'
import { guid, where } from '@/utils/where'

export default defineSheet({
  title: '公告详情',
  // A handed notice saves the request. Otherwise ProjectInfo_ID decides whether to ask for the
  // project's notices or the organisation's, whose result holds them in Works. If none matches,
  // the result is undefined.
  async load({ query: { itemId, ProjectInfo_ID } }) {
    const notice = handed<AnyRecord>('NotificationDetail', itemId)
    if (notice || !itemId) return notice
    const filter = where`ID=${guid(itemId)}`
    if (ProjectInfo_ID) return (await getProjectNotification({ ProjectInfo_ID, where: filter }))[0]
    return (await GetOrzProjectNotification({ where: filter })).Works[0]
  },
  blocks: [
    {
      subject: 'Title',
      rows: [
        ['发起人', 'Publisher'],
        ['发布时间', 'ReleaseDate', dateTime]
      ]
    },
    { rich: 'Content' },
    { title: '文件', files: 'AnnexFile' }
  ]
})
