/*
 * Checks that openOwnRecord leads the applicant to the menu entry where the record can be edited,
 * which may differ from the entry the approval was started in. The fetch stub supplies the
 * contract and the menu, and the page stack shows which page was opened.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { currentPage, pages, setPageSource } from '@/runtime/pages'
import { baseUrl } from '@/store/keys'
import { setSession } from '@/utils/request'
import type { Approval } from './approval'
import { openOwnRecord } from './relatedPages'

const entry = (Token: string, Url: string) => ({ Token, Name: Token, Url: `/WorkSpace/${Url}` })
/**
 * A change carries the token 合同变更, but the stubbed contract has DataType 1, so the ContractNew
 * entry with DataType 1 wins. A side station is in no contract table and is found by its token.
 */
const navList = [
  entry('合同台账', 'ContractNew/{"DataType":0}'),
  entry('合同变更', 'DyConstructChange'),
  entry('变更登记', 'ContractNew/{"DataType":1}'),
  entry('旁站', 'ProjectSideStation')
]

beforeEach(() => {
  pages.length = 0
  setPageSource({ load: async () => ({}), has: path => path.endsWith('/Detail'), home: () => '/' })
  setSession({ baseUrl: () => baseUrl.value, token: () => '', onExpired: () => true })
  baseUrl.value = 'https://site.example.com'
  vi.stubGlobal('fetch', async ({ url }: Request) =>
    Response.json(url.includes('/ProjectContract/') ? { ID: 'r1', DataType: 1 } : { navList, workList: [] })
  )
})

test.each([
  ['a change', 'ProjectContractBalances', '合同变更', 'ContractNew', '变更登记'],
  ['a side station', 'ProjectSideStations', '旁站', 'ProjectSideStation', '旁站']
])('the applicant of %s gets to the page where it can be edited', async (_, TableName, NavToken, folder, opened) => {
  await openOwnRecord({ TableName, NavToken, PrimaryKeyValue: 'r1', ProjectInfo_ID: 'p1' } as Approval)
  expect(currentPage()).toMatchObject({ path: `/pages/WorkSpace/${folder}/Detail`, query: { ID: 'r1', ProjectID: 'p1', NavToken: opened } })
})
