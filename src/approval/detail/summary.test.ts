/*
 * Covers how JSON summaries become labelled facts, which fact is the amount to approve, and which
 * facts repeat the heading. The cases for costOf and withoutHeading go through factsOf first, so
 * they depend on its hiding and formatting too.
 */
import { expect, test } from 'vitest'
import { costOf, factsOf, withoutHeading } from './summary'

const file = { FileID: 'f1', FileName: '收据.jpg', Suffix: '.jpg' }
const table = { Title: '人员', Head: [{ Name: '姓名', Key: 'n' }], Body: [{ n: '李慧敏' }] }
const text = (...lines: string[]) => ({ lines })

// A row without a fourth value expects the same result for projects and office requests, because
// office defaults to project. With undefined third and a fourth value, the field shows only in
// office requests.
test.each<[label: string, value: unknown, project: object | undefined, office?: object]>([
  ['ID', 'x', undefined],
  ['附件', JSON.stringify([file]), { files: [file] }],
  ['附件', '[]', undefined],
  ['申请金额（元）', 1234.5, text('1,234.50')],
  ['合同金额', 0, text('¥0.00')],
  ['已支付比例(%)', 0, undefined, text('0')],
  ['合同金额', '16666800', text('¥16,666,800.00')],
  ['合同金额（元）', '¥100,000.00元', text('100,000.00')],
  ['预计金额说明', '按进度', text('按进度')],
  ['备注', '', undefined, text('')],
  ['餐饮票据', JSON.stringify([file]), undefined, { files: [file] }],
  ['查看表格', JSON.stringify(table), undefined, { table }],
  ['评审意见', [{ Content: '资质齐全' }, { Content: '报价合理' }], text('资质齐全', '报价合理')],
  ['行程', { 出发: '临溪', 到达: '望山' }, text('出发: 临溪', '到达: 望山')],
  ['标签', '["夜间","主体"]', text('夜间', '主体')],
  ['工程编号', '[2026]', text('[2026]')],
  ['说明', '[重要] 先报后建', text('[重要] 先报后建')]
])('the summary shows %s %j in the format of its content', (label, value, project, office = project) => {
  const shown = (isOffice: boolean) => factsOf(JSON.stringify({ [label]: value }), isOffice)
  expect(shown(false)).toEqual(project ? [{ label, ...project }] : [])
  expect(shown(true)).toEqual(office ? [{ label, ...office }] : [])
})

// Text that doesn't start with a bracket or fails to parse stays a string, which has no fields to
// list.
test.each([undefined, '', 'null', '{broken', '"text"'])('an invalid summary is empty: %s', held => {
  expect(factsOf(held)).toEqual([])
})

// The order of the costs list decides, not that of the fields: 变更金额 wins with -5 over 合同金额 with
// 100. The two loan amounts match no listed label, and as there are two, neither is chosen.
test.each([
  ['变更金额', { 合同金额: 100, 变更金额: -5 }],
  ['协议金额', { 合同金额: 100, 协议金额: 0 }],
  ['申请金额（元）', { '申请金额（元）': 1, 说明: '进度款' }],
  ['合同金额', { 变更金额: null, 合同金额: 100 }],
  ['金额', { 预算金额: 500, 金额: '320' }],
  ['报销金额', { '报销金额（大写）': '叁佰元整', 报销金额: '300' }],
  [undefined, { 借款金额: 500, 已还金额: 200 }],
  [undefined, { 部位: '顶板' }]
])('the amount of an approval is its %s', (label, summary) => {
  expect(costOf(factsOf(summary))?.label).toBe(label)
})

test('the summary leaves out values that the heading already shows, but only once each', () => {
  // 会议类型 has the same text as the name but comes second, so it stays. 会议时间 equals the creation
  // time but has another label.
  const facts = factsOf({ 会议主题: '监理例会', 会议类型: '监理例会', 创建时间: '2026-12-30 10:00', 会议时间: '2026-12-30 10:00' })
  expect(withoutHeading(facts, '监理例会', '2026-12-30 10:00').map(({ label }) => label)).toEqual(['会议类型', '会议时间'])
})
