import type { Page } from 'playwright-core'
import { beforeAll, expect, inject, test } from 'vitest'
import { stableId } from '../server/seeds/make'
import { agree, tap, visibleElement } from './login'
import { openOffice, tapButton, waitForTitle } from './records'

/** A project of each business line whose stages are complete. */
const projects = {
  ZJ: '青禾镇中心小学迁建工程结算审核',
  ZB: '云岭路综合管廊施工招标',
  TB: '临溪高铁站西广场监理投标',
  TZ: '临溪档案馆新馆可行性研究',
  JL: '青禾镇中心小学监理'
}
type Line = keyof typeof projects

let page: Page
beforeAll(async () => {
  page = await openOffice()
})

const open = (line: Line, path: string, query: Record<string, string> = {}) =>
  page.goto(
    `${inject('url')}/#/pagesOA/${path}?${new URLSearchParams({ ProjectInfo_ID: stableId(line, projects[line]), Name: '入口', ...query })}`
  )
const card = (text: string) => page.locator('main .card').filter({ visible: true, hasText: text })
/** Chooses another entry in the navigation bar's menu. */
async function choose(from: string, to: string) {
  await tapButton(page, from)
  await page.getByRole('menuitem', { name: to, exact: true }).filter({ visible: true }).tap()
}

/** The pages of each business line: path, title, and a text that only this project's record contains. */
const pages: Record<Line, [path: string, title: string, text: string][]> = {
  ZJ: [
    ['WorkSpace/ProjectPayment/projectManage/projectManage', '项目收款', '843,200.00'],
    ['WorkSpace/ProjectPayment/projectManage/CostProjectBilling', '开票申请', '成果交付款'],
    ['WorkSpace/ProjectPayment/projectManage/CostProjectInvoice', '开票登记', '电子发票已发送。'],
    ['WorkSpace/ProjectPayment/projectManage/CostProjectReceivable', '实收登记', '100.00%'],
    ['WorkSpace/ContractManagement/ContractManagement', '合同管理', '青禾镇中心小学迁建竣工结算审核合同'],
    ['WorkSpace/ProjectMessage/ProjectMessage', '入口', '现场踏勘安排'],
    ['WorkSpace/ProblemRecord/ProblemRecord', '问题记录', '按 4.5 m 计取一个增加层。'],
    ['WorkSpace/Performance/Performance', '入口', '专业负责人'],
    ['WorkSpace/Performance-wp/Performance-wp', '入口', '专业负责人'],
    ['WorkSpace/ProjectPreparation/Establishment/Establishment', '项目编制', '基坑与主体'],
    ['WorkSpace/QuantityCenter/QuantityCenter', '算量中心', '暖通与消防'],
    ['WorkSpace/QuantityCenterPerformance/QuantityCenterPerformance', '入口', '专业汇总'],
    ['WorkSpace/MassControl/MassControl', '入口', '一级造价工程师'],
    ['WorkSpace/ProjectRecords/ProjectRecords', '入口', '青禾镇中心小学迁建竣工结算审核合同(YF-'],
    ['WorkSpace/ProjectRecords-rk/ProjectRecords-rk', '入口', '青禾镇中心小学迁建竣工结算审核合同'],
    ['WorkSpace/ProjectRecords_wp/ProjectRecords_wp', '入口', '注:建筑面积/景观面积/装修面积/桥梁跨度'],
    ['WorkSpace/ProjectArchive/ProjectArchive', '入口', 'B 区 3 柜 2 层'],
    ['WorkSpace/ProjectPutRecords/ProjectPutRecords', '入口', '已备案'],
    ['WorkSpace/ProjectPutRecords-dk/ProjectPutRecords-dk', '入口', '是否备案：是'],
    ['WorkSpace/FeedBack/FeedBack', '入口', '建议增加中期沟通'],
    ['WorkSpace/OwnerOpinion/OwnerOpinion', '入口', '模板支模高度'],
    ['WorkSpace/OwnerOpinion-rk/OwnerOpinion-rk', '入口', '征-05'],
    ['WorkSpace/OwnerOpinion_wp/OwnerOpinion_wp', '入口', '征-05'],
    ['WorkSpace/ProjectVerify/ProjectVerify', '入口', '核对总金额（元）'],
    ['WorkSpace/LackOfPatch/LackOfPatch', '缺补件', '开工报告（目录）'],
    ['WorkSpace/WorkingPaper/WorkingPaper', '工作底稿', '工程量计算底稿 22'],
    ['WorkSpace/FormalReport/FormalReport', '入口', '安装结算审核'],
    ['WorkSpace/FormalReport-rk/FormalReport-rk', '入口', '市政结算审核']
  ],
  ZB: [
    ['ZbWorkSpace/ProjectPayment/projectManage', '项目收款', '380,000.00'],
    ['ZbWorkSpace/ProjectPayment/CostProjectBilling', '开票申请', '成果交付款'],
    ['ZbWorkSpace/ProjectPayment/CostProjectInvoice', '开票登记', '电子发票已发送。'],
    ['ZbWorkSpace/ProjectPayment/CostProjectReceivable', '实收登记', '100.00%'],
    ['ZbWorkSpace/Performance/Performance', '项目绩效', '5,600.00'],
    ['ZbWorkSpace/DocumentSettlementFee/DocumentSettlementFee', '文件结算费用', '望海建设有限公司'],
    ['WorkSpace/RecordsRegister/RecordsRegister', '收件登记', '立项文件'],
    ['WorkSpace/Register/Register', '报名情况', 'PJ-0318'],
    ['WorkSpace/Register_wp/Register_wp', '报名情况', '交易中心 2 楼窗口'],
    ['WorkSpace/Register_hw/Register_hw', '报名情况', 'PJ-0318'],
    ['WorkSpace/ContractCommissionedSign/ContractCommissionedSign', '合同及委托书签订', '按中标价差额累进'],
    ['WorkSpace/BiddingDocuments/BiddingDocuments', '编制招标文件', '招标文件（第 1 稿）'],
    ['WorkSpace/BidAssessment/BidAssessment', '开评标', '临溪建工集团有限公司'],
    ['WorkSpace/EngineeringArchive/EngineeringArchive', '工程归档', 'ZB-D-250'],
    ['WorkSpace/ChangeAnswer/ChangeAnswer', '变更答疑', '答疑内容'],
    ['WorkSpace/ChangeAnswer_wp/ChangeAnswer_wp', '变更答疑', '答疑内容'],
    ['WorkSpace/Anotice/Anotice', '补充通知', '补充内容'],
    ['WorkSpace/Anotice_wp/Anotice_wp', '补充通知', '补充内容'],
    ['WorkSpace/Publicity/Publicity', '公示', 'https://trade.example/notice/318'],
    ['WorkSpace/NoticeOfAward/NoticeOfAward', '中标通知', '长岭工程有限公司'],
    ['WorkSpace/DepositReleased/DepositReleased', '退还保证金', '青岚城建有限公司'],
    ['WorkSpace/DepositReleased_wp/DepositReleased_wp', '退还保证金', '投标文件弄虚作假']
  ],
  TB: [
    ['WorkSpace/RecordsProject/RecordsProject', '项目信息', '明衡招标代理有限公司'],
    ['TbWorkSpace/BidApply/BidApply', '投标报名', 'BM-690'],
    ['TbWorkSpace/RaiseDoubts/RaiseDoubts', '投标提疑', '总监到岗天数'],
    ['TbWorkSpace/CompiledBiddingDocuments/CompiledBiddingDocuments', '编制招标文件', '资格标，技术标，商务标'],
    ['TbWorkSpace/BidingDocumentSend/BidingDocumentSend', '标书递交', '招标代理窗口'],
    ['TbWorkSpace/PaymentBidSecurity/PaymentBidSecurity', '缴纳投标保证金', '80,000.00'],
    ['TbWorkSpace/BidResult/BidResult', '投标结果', '6,280,000.00'],
    ['TbWorkSpace/ReleasedDeposit/ReleasedDeposit', '退还投标保证金', '退款回单'],
    ['TbWorkSpace/Quotation/Quotation', '报价情况', '按限价下浮 12 %'],
    ['TbWorkSpace/BidingDocumentArchive/BidingDocumentArchive', '电子标书归档', projects.TB],
    ['TbWorkSpace/BidingAssessment/BidingAssessment', '开评标', '713.408']
  ],
  TZ: [
    ['WorkSpace/ReceiptRegister/ReceiptRegister', '项目登记', '28,600 ㎡'],
    ['WorkSpace/ReportCompiled/ReportCompiled', '咨询报告编制', '修改投资估算与资金筹措'],
    ['WorkSpace/ExpertReview/ExpertReview', '专家评审', '教授级高级工程师'],
    ['WorkSpace/IssueApproval/IssueApproval', '出具报批稿', '同意出版'],
    ['TzWorkSpace/ProjectArchive/ProjectArchive', '工程归档', projects.TZ]
  ],
  JL: [
    ['WorkSpace/SupervisorPreparationPeriod/SupervisorPreparationPeriod', '入口', '监理规划'],
    ['WorkSpace/SupervisorConstructionPeriod/SupervisorConstructionPeriod', '入口', '监理通知单汇总'],
    ['WorkSpace/SupervisorCompletionPeriod/SupervisorCompletionPeriod', '入口', '质量评估报告'],
    ['WorkSpace/SupervisorProjectReceipt/SupervisorProjectReceipt', '项目收件', '青禾镇中心小学迁建'],
    ['WorkSpace/SupervisorProjectContract/SupervisorProjectContract', '项目合同', '1,320,000.00'],
    ['WorkSpace/SupervisorProjectArchive/SupervisorProjectArchive', '项目归档', '冯雨晴']
  ]
}

test.for(Object.keys(pages) as Line[])('each page of %s shows the records of its project', async line => {
  for (const [path, name, text] of pages[line]) {
    await open(line, path)
    await waitForTitle(page, name)
    await visibleElement(page, `main:has-text("${text}")`).waitFor()
  }
})

test('the home page of a project shows how much of all its instalments has been received', async () => {
  for (const [line, path] of [
    ['ZJ', 'WorkSpace/ProjectInfo/ProjectInfo'],
    ['ZB', 'ZbWorkSpace/ZbProjectIndex/ZbProjectIndex']
  ] as const) {
    await open(line, path)
    await card('收款比例').getByText('30.0%').waitFor()
  }
})

test('the home page of a project tells a user who is no member why it is empty', async () => {
  await open('ZJ', 'WorkSpace/ProjectInfo/ProjectInfo', { ProjectInfo_ID: stableId('another project') })
  await card('造价管理').getByText('项目内不存在该用户').waitFor()
})

test('a notice is only deleted after a question, and reappears if the server rejects that', async () => {
  await open('ZJ', 'WorkSpace/ProjectMessage/ProjectMessage')
  await choose('全部通知', '企业通知')
  const notices = card('造价指标库更新')
  await notices.first().waitFor()
  const before = await notices.count()
  const erase = async () => {
    const box = await notices.nth(1).boundingBox()
    const touch = await page.context().newCDPSession(page)
    const [y, from] = [(box?.y ?? 0) + 30, 300]
    await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: from, y }] })
    for (const x of [260, 200, 140]) await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y }] })
    await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    await page.getByRole('button', { name: '删除造价指标库更新' }).nth(1).tap()
    await page.locator('.van-dialog:has-text("造价指标库更新")').waitFor()
    await agree(page)
  }

  await page.route('**/ProjectNotification/*', route => route.fulfill({ status: 403, json: { Message: '无权删除' } }))
  await erase()
  await page.getByText('无权删除').waitFor()
  await expect.poll(() => notices.count()).toBe(before)
  await page.unroute('**/ProjectNotification/*')
  await erase()
  await expect.poll(() => notices.count()).toBe(before - 1)
  await page.reload()
  await choose('全部通知', '企业通知')
  await expect.poll(() => notices.count()).toBe(before - 1)
})

test('the filter by profession applies to the computed data of each tab, not to typed data', async () => {
  await open('ZJ', 'WorkSpace/Performance/Performance')
  await card('基坑与主体').waitFor()
  await choose('全部', '安装')
  await card('暖通与消防').waitFor()
  expect(await card('基坑与主体').count()).toBe(0)
  await tap(page, '.van-tab:has-text("实际计算")')
  await card('暖通与消防').waitFor()
  expect(await card('基坑与主体').count()).toBe(0)
  await tap(page, '.van-tab:has-text("手动录入")')
  await card('土建').waitFor()
})

test('the totals of the deposits are the sums of all bidders, and a card opens its bidder, also after a reload and from a link', async () => {
  await open('ZB', 'WorkSpace/DepositReleased/DepositReleased')
  await card('青岚城建有限公司').waitFor()
  expect(await card('已退保总金额').locator('dd').allTextContents()).toEqual(['4,000,000.00', '800,000.00', '3', '3'])
  for (const name of ['望海建设有限公司', '青岚城建有限公司']) {
    await card(name).getByRole('button', { name }).tap()
    await waitForTitle(page, '退还保证金详情')
    await card(name).waitFor()
    if (name === '望海建设有限公司') await page.goBack()
  }
  await page.reload()
  await card('青岚城建有限公司').waitFor()
  // On another phone, the page can't use a handover record and has to load everything.
  const address = page.url()
  const other = await openOffice()
  await other.goto(address)
  await visibleElement(other, '.card:has-text("青岚城建有限公司")').waitFor()
})

test('a card that opens no page shows its whole text, and its phone number can be called', async () => {
  const Content = '签证单原件及影像资料，'.repeat(12)
  await page.route('**/CostProjectLackDocument?*', route => route.fulfill({ json: [{ ID: '1', Content, Contact: '13800005027' }] }))
  await open('ZJ', 'WorkSpace/LackOfPatch/LackOfPatch')
  await card(Content).getByRole('button', { name: '拨打13800005027' }).waitFor()
  await page.unroute('**/CostProjectLackDocument?*')
})

test('the stages of a cost project are listed in the order in which they are due', async () => {
  await page.route('**/GetProjectMenuInfo?*', async route => {
    const menu: object[] = await (await route.fetch()).json()
    await route.fulfill({ json: menu.toReversed() })
  })
  await open('ZJ', 'WorkSpace/CostManagement/CostManagement')
  await card('项目归档').waitFor()
  expect(await card('项目归档').locator('h2').allTextContents()).toMatchObject({ 0: '项目归档', 1: '意见反馈' })
  await page.unroute('**/GetProjectMenuInfo?*')
})

test('after a failure, a list is loaded again with its totals', async () => {
  await page.route('**/CostProjectReceivablePlan**', route => route.fulfill({ status: 500 }))
  await open('ZJ', 'WorkSpace/ProjectPayment/projectManage/projectManage')
  await page.getByRole('button', { name: '重新加载' }).filter({ visible: true }).waitFor()
  await page.unroute('**/CostProjectReceivablePlan**')
  await tapButton(page, '重新加载')
  await card('843,200.00').waitFor()
})
