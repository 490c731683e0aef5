/*
 * Lists notices as cards, newest first and 20 to a page, and hands an opened one to openNotice.
 */
import { h } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { GetOrzProjectNotification } from '@/api/UserCenter'
import SimpleBody from '@/components/cards/simple-body.vue'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { combineFilters } from '@/utils/where'
import { openNotice } from '../../parts/notices'

/**
 * SimpleBody gets the publisher under the name Remark, so a change to its Remark row changes how
 * publishers look here.
 */
const Notice = ({ record: { Title: title, Publisher: Remark, CreatedTime } }: { record: AnyRecord }) =>
  h(SimpleBody, { bodyObj: { title, Remark, CreatedTime } as object })

export default defineSheet({
  title: '公告通知',
  tabs: [
    defineCards({
      size: 20,
      load: (_, page) => GetOrzProjectNotification({ where: combineFilters(), order: 'CreatedTime desc', ...page }),
      card: [{ part: Notice }],
      opens: notice => openNotice(notice)
    })
  ]
})
