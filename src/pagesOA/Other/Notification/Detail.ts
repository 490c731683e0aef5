import type { AnyRecord } from '@/api/endpoint'
import { GetOrzProjectNotification } from '@/api/UserCenter'
import { dateTime } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { handed } from '@/store/handed'
import { guid, where } from '@/utils/where'

export default defineSheet({
  title: '公告详情',
  async load({ query: { itemId } }) {
    const notice = handed<AnyRecord>('NotificationDetail', itemId)
    return notice ?? (itemId && (await GetOrzProjectNotification({ where: where`ID=${guid(itemId)}` })).Works[0])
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
