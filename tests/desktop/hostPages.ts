/** Simulate pages of the desktop client: each shows its arguments, and leaves a result. */
import type { Hono } from 'hono'

/**
 * Browsers make an element with an `id` a global variable, so the script can write to `asked`
 * without looking it up. For `?a=1&b=2` it shows "a 1，b 2".
 */
const asked =
  '<p id="asked"></p><script>asked.textContent = [...new URLSearchParams(location.search)].map(pair => pair.join(" ")).join("，")</script>'
/**
 * The first page defines `window.init` only 300 ms after its script has run, so a caller has to
 * cope with a page that is there but can't take data yet.
 */
const bodies: Record<string, string> = {
  '/Tool/WordEditPage/index.html': `${asked}<p id="data"></p><script>setTimeout(() => { window.init = (key, value) => { data.textContent = key + "：" + JSON.stringify(value) } }, 300)</script>`,
  '/Tool/WordPage/index.html': asked,
  '/Projects/DocumentFrm/FileMove': `${asked}<label><input type="checkbox" onchange="window.CheckFiles = this.checked ? [{ FileID: '1', FileName: '图纸' }] : []">图纸</label>`,
  '/Projects/WorkFlowApprovalProcess/WorkFlowInstanceInfo': `${asked}<script>window.resultInfo = "已阅"</script>`,
  '/Systems/Polling/PollingPrinter': asked
}

export function serveHostPages(app: Hono): void {
  for (const [path, body] of Object.entries(bodies)) {
    app.get(path, c => c.html(`<!doctype html><meta charset="utf-8"><title>客户端页面</title><body style="font:16px sans-serif">${body}`))
  }
}
