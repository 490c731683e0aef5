import { getProjectCustomizePhonePage } from '@/api/MonthlyReport'
import { minute, person } from '@/entities/codecs'
import { openPage } from '@/runtime/stack'
import { cards, sheet } from '@/shapes/sheet/sheet'

/** The server's own pages behind QR codes. The page that shows them adds the session. */
export default sheet({
  title: '自定义二维码',
  tabs: [
    cards({
      load: at => getProjectCustomizePhonePage({ ProjectInfo_ID: at.project }),
      card: [
        {
          subject: 'Name',
          rows: [
            ['创建人', 'CreatedUserInfo', person],
            ['创建时间', 'CreatedTime', minute]
          ]
        }
      ],
      opens: ({ ID }, { project }) =>
        openPage('/pages/Webview/CustomKanBan', { Name: '自定义二维码', Url: `/QRmobile/#/codepage/${ID}?type=项目`, passid: project })
    })
  ]
})
