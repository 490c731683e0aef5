/** Opens the page for a scanned QR code. The server prints short codes for its records, and returns the long URL of each. */
import { getShortUrl } from '@/api/commons'
import { toast } from '@/common/pages'
import { $tip } from '@/common/tip'
import type { Query } from '@/runtime/address'
import { scanCode } from '@/runtime/scanner'
import { openPage } from '@/runtime/stack'
import { openOutside, webAddress } from '@/runtime/webview'
import { baseUrl } from '@/store/keys'

/** Opens other codes in the browser, if they are web URLs. */
function handleJumpUrl(text: string): void {
  const address = webAddress(text)
  if (address) openOutside(address)
  else toast('无法识别的二维码')
}

/** Returns the short code: the whole text if it is a number, otherwise the text after the first "=". */
const shortCode = (text: string): string | undefined => (/^\d+$/.test(text) ? text : text.split('=')[1])

/** Returns the page for a long URL. Its first folder is the type of the record. */
function recordPage(LongUrl: string): [page: string, query: Query] | undefined {
  const [, , , kind, first, second] = LongUrl.split('/')
  switch (kind) {
    case 'ORCodeApp': {
      const [, ProjectID, ID] = /=([^=&]+)&ID=([^=&]+)/.exec(LongUrl) ?? []
      return ['OnlineMeeting/Detail', { ProjectID, ID }]
    }
    case 'clarificaiton':
      return ['Clarificaiton/Detail', { ProjectID: first, ID: second }]
    case 'ProjectAssessment':
      return ['SafetyResponsibilityCheck/SafetyResponsibilityCheck', { ID: first, AssessType: second }]
    case 'ProjectWorker':
      return ['ProjectWorker/ProjectWorker', { ID: first }]
  }
}

export async function scan(): Promise<void> {
  const text = (await scanCode()).trim()
  if (!text) return

  if (text.includes('ComponentID')) {
    const isOurs = webAddress(text)?.origin === webAddress(baseUrl.value)?.origin
    return isOurs ? openPage('/pages/Webview/CustomKanBan', { Name: '材料跟踪', Url: text }) : handleJumpUrl(text)
  }

  const code = shortCode(text)
  if (!code) return handleJumpUrl(text)
  const found = await $tip.withLoading(getShortUrl({ ProjectID: code }))
  if (!found?.LongUrl) return toast('二维码无效')
  const target = recordPage(found.LongUrl)
  if (!target) return handleJumpUrl(text)
  const [page, query] = target
  if (Object.values(query).every(Boolean)) openPage(`/pages/WorkSpace/${page}`, query)
  else toast('二维码内容不完整')
}
