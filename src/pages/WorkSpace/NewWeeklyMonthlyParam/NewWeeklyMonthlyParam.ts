import { openPage } from '@/runtime/stack'
import { where } from '@/utils/where'
import { reports } from '../parts/reports'

/** Reports without a form. Each opens a page of the server with the summary of all reports. */
export default reports({
  title: '周报看板',
  size: 15,
  where: () => where`UIType=${1}`,
  opens: (_, at) =>
    openPage('/pages/Webview/CustomKanBan', {
      Name: 'VORizovovaru',
      title: '周报看板',
      Url: `/QRmobile/#/ReportSummary/${at.project}`
    })
}).list
