/*
 * Checks the way from a menu entry to an opened page: how its URL becomes a route, how its
 * parameters join the query, and what happens if either fails. The functions work on shared state,
 * so the tests look at the page stack, the shown message and `menuDetail` instead of return
 * values. The stack and the message are cleared before each test, but `menuDetail` and `workMenu`
 * are not, so a test that depends on them has to set them itself.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { WorkMenuItem } from '@/entities/menu'
import { dialogState } from '@/runtime/dialogs'
import { currentPage, pages, setPageSource } from '@/runtime/pages'
import { endLife } from '@/runtime/storage'
import { chooseProject } from '@/store/currentScope'
import { menuDetail, workMenu } from '@/store/keys'
import { filterUrl, GetPath, openMenuEntry, openStage } from './menu'
import { lineTypes } from './menuTables'

/**
 * The inner braces are part of quoted strings, so the text is valid JSON. The fixed `NavToken`
 * makes `filterUrlParmas` put in the entry's own token and state.
 */
const dynamic = '/WorkSpace/ProjectDynamic/{"NavToken":"{NavToken}","ProjectState":"{ProjectState}","DynamicCategory":"现场/动态"}'

beforeAll(() => {
  // Accepts every route under `/pages` or `/pagesOA` without "Gone", so the tests check how routes
  // are built, not whether those pages exist.
  setPageSource({ load: async () => ({}), has: path => path.startsWith('/pages') && !path.includes('Gone'), home: () => '/' })
  chooseProject({ ID: 'P1', Name: '项目' })
})
afterAll(() => endLife('login'))
beforeEach(() => {
  pages.length = 0
  dialogState.message = undefined
})

test.each([
  ['/WorkSpace/ProjectQSIndex', 'pages', false, '/pages/WorkSpace/ProjectQSIndex/ProjectQSIndex'],
  ['/WorkSpace/ProjectQSIndex', 'pages', true, '/pages/WorkSpace/ProjectQSIndex/Detail'],
  ['/WorkSpace/BidIndex', 'pages', true, '/pages/WorkSpace/BidIndex/BidIndexDetail'],
  ['/WorkSpace/MonthlyReportParam', 'pages', true, '/pages/WorkSpace/MonthlyReport/Detail'],
  [dynamic, 'pages', false, '/pages/WorkSpace/ProjectDynamic/ProjectDynamic'],
  ['hover_showSubMenu', 'pages', false, '/pages/WorkSpacehover_showSubMenu/hover_showSubMenu'],
  ['/ZbWorkSpace/ZbProjectIndex', 'pagesOA', false, '/pagesOA/ZbWorkSpace/ZbProjectIndex/ZbProjectIndex'],
  ['/OwnerOpinion', 'pagesOA', false, '/pagesOA/WorkSpace/OwnerOpinion/OwnerOpinion'],
  ['#', 'pages', false, '#']
] as const)('finds the page of %s in %s', (Url, root, detail, path) => {
  expect(filterUrl(Url, root, detail)).toBe(path)
})

test('a menu entry opens its page with its own token, and becomes the current entry', () => {
  const entry = { Name: '动态 & 记录', Url: dynamic, Token: 'T1', ProjectState: 4 }
  openMenuEntry(entry)
  expect(currentPage()?.query).toEqual({
    ID: 'P1',
    Name: '动态 & 记录',
    NavToken: 'T1',
    ProjectState: '4',
    DynamicCategory: '现场/动态'
  })
  expect(menuDetail.value).toEqual(entry)

  // `Type` is 2 in the URL and 1 in the query, and the URL wins. Entries opened under `pagesOA`
  // leave `menuDetail` alone.
  openMenuEntry({ Url: '/OwnerOpinion/{"Type":2}', Token: 'T2' }, 'pagesOA', { ProjectInfo_ID: 'C1', Type: 1 })
  expect(currentPage()).toMatchObject({ path: '/pagesOA/WorkSpace/OwnerOpinion/OwnerOpinion', query: { ProjectInfo_ID: 'C1', Type: '2' } })
  expect(menuDetail.value).toEqual(entry)
})

// The order of the tables matters: "/TenderPro/BidResult/Quotation" contains two names of the
// tender line, and `BidResult` comes first. "XRecordsProject" must not match `RecordsProject`,
// which needs a slash before it, so its route follows from the URL.
test.each([
  [lineTypes.cost, '/ProjectArchive', '/pagesOA/WorkSpace/ProjectArchive/ProjectArchive'],
  [lineTypes.bid, '/DepositReleased_wp', '/pagesOA/WorkSpace/DepositReleased_wp/DepositReleased_wp'],
  [lineTypes.bid, '/ProjectDocument/{"Type":1}', '/pagesOA/ZbWorkSpace/ProjectDocument/ProjectDocument'],
  [lineTypes.tender, '/TenderPro/BidResult/Quotation', '/pagesOA/TbWorkSpace/BidResult/BidResult'],
  [lineTypes.tender, '/TbWorkSpace/XRecordsProject', '/pagesOA/TbWorkSpace/XRecordsProject/XRecordsProject'],
  [lineTypes.tender, '/ProjectPayment', '/pagesOA/ZbWorkSpace/ProjectPayment/projectManage'],
  [lineTypes.investment, '/ProjectArchive', '/pagesOA/TzWorkSpace/ProjectArchive/ProjectArchive'],
  [lineTypes.investment, '/ExpertReview', '/pagesOA/WorkSpace/ExpertReview/ExpertReview'],
  [lineTypes.supervision, '/SupervisorPageSummary/3', '/pagesOA/WorkSpace/SupervisorPageSummary/SupervisorPageSummary'],
  [lineTypes.processCost, 'app.desktop.ProcessCost.Contract', '/pagesOA/ProcessCostWorkSpace/Contract/Contract']
])('in business line %i, the stage %s opens the page %s', (ProjectType, Url, path) => {
  openStage({ ID: 'P2', Name: '投标 & 报价', ProjectType }, { Name: '阶段', Url, Token: 'T1' })
  expect(currentPage()).toMatchObject({ path, query: { ProjectInfo_ID: 'P2', projectName: '投标 & 报价', Name: '阶段', NavToken: 'T1' } })
})

// The last URL has an acceptable route, but its parameters fail to parse before `openPage` is
// called, so nothing is left on the stack.
test.each(['#', null, '/WorkSpace/Gone', '/WorkSpace/ProjectDynamic/{broken}'])('%s opens no page and shows a message', Url => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  openMenuEntry({ Url })
  openStage({ ID: 'P2', ProjectType: lineTypes.bid }, { Url })
  expect(pages).toHaveLength(0)
  expect(dialogState.message?.text).toBe('功能未开放，敬请期待')
})

test('the menu path of an entry is found in all groups of its type', () => {
  const group = (Name: string, Token: string) =>
    ({ Name, ParentName: '现场', NavType: '["5"]', children: [{ Name: '旁站', ParentName: Name, Token }] }) as WorkMenuItem
  workMenu.value = [group('一', 'T1'), group('二', 'T2')]
  menuDetail.value = { Url: '', NavType: '["5"]', Token: 'T2' }
  // The names are 现场, 二, 二 and 旁站; the repeated group name is dropped.
  expect(GetPath()).toBe('现场/二/旁站')
  // T1 isn't the token of the opened entry, so the groups' `NavType` isn't compared.
  expect(GetPath('T1')).toBe('现场/一/旁站')
  menuDetail.value = { Url: '', NavType: '["5"]', Token: 'T3' }
  expect(GetPath()).toBe('')
})
