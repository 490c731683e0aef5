import { getProjectCustomizePhonePage } from '@/api/MonthlyReport'
import { openPage } from '@/runtime/stack'
import { addedBy } from '@/shapes/blocks/blocks'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'

/** The server's own pages behind QR codes. The page that shows them adds the session. */
export default defineSheet({
  title: '自定义二维码',
  tabs: [
    defineCards({
      load: at => getProjectCustomizePhonePage({ ProjectInfo_ID: at.project }),
      card: [{ subject: 'Name', who: addedBy }],
      opens: ({ ID }, { project }) =>
        openPage('/pages/Webview/CustomKanBan', { Name: '自定义二维码', Url: `/QRmobile/#/codepage/${ID}?type=项目`, passid: project })
    })
  ]
})
