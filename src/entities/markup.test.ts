/*
 * Checks that typed text survives conversion to markup and back, and that stored markup yields the
 * expected text.
 */
import { expect, test } from 'vitest'
import { toLine, toMarkup, toText } from './markup'

test.each([
  '结算价<A标段控制价时不调整，另行付款 20%',
  '强度<C30的部位已返工，a&b',
  '管径 <DN100 且 >DN50',
  '<b>',
  '&lt;',
  '第一条\n\n第二条'
])('%j stays the same after several edits', typed => {
  // Repeated because faulty escaping can grow with each edit: "&lt;" must become "&amp;lt;" and
  // then "&lt;" again.
  let text = typed
  for (let edits = 0; edits < 3; edits++) text = toText(toMarkup(text))
  expect(text).toBe(typed)
})

test.each([
  ['<p>已<b>返工</b></p><p>a&amp;b</p>', '已返工\na&b'],
  ['<p>已<b>返工</b></p>\n\n<p>\n  a&amp;b</p>\n', '已返工\na&b'],
  ['一次\n返工<br>二次', '一次 返工\n二次'],
  ['一次<二次\n二次', '一次<二次\n二次'],
  ['结算价<A标段控制价时<br>不调整', '结算价<A标段控制价时\n不调整'],
  ['<a title="a>b" href="/x">图纸</a><style>p { color: red }</style>', '图纸']
])('the text of %j is %j', (markup, text) => {
  expect(toText(markup)).toBe(text)
  expect(toLine(markup)).toBe(text.replace('\n', ' '))
})
