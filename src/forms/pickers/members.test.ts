/*
 * Runs the member queries against a stubbed fetch that answers by path alone, with project "open"
 * of organisation "firm" selected before each test. The cases cover which project or organisation
 * a query addresses, how differently shaped answers become one list of names, and what stays
 * cached between loads.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Page, pages } from '@/runtime/pages'
import { chooseOrganisation, chooseProject } from '@/store/currentScope'
import { mode } from '@/store/keys'
import { cachedMembers, loadMembers, type MemberQuery } from './members'

const answers: Record<string, unknown> = {
  // The account of the first one was deleted.
  '/api/Pro/Gobal/open/Member': [{ SysUser: null }, { SysUser: { UserID: 'u3', UserName: '孙晓燕' } }],
  '/api/Pro/Gobal/other/Member': [{ SysUser: { UserID: 'u1', UserName: '王建国' } }],
  '/api/Orz/Gobal/firm/Member': [{ UserID: 'u1', UserName: '王建国', DepartID: 'd1', DirectSuperior_UserName: '赵文博' }],
  '/api/Orz/Gobal/firm/Role': [{ ID: 'd1', OrganizationDepartHeads: [{ DepartHeadType: 2 }, { DepartHeadType: 1, UserName: '周立群' }] }],
  '/api/Pro/Gobal/open/Depart': [{ ID: 'd1', Name: '监理部' }],
  '/api/Orz/Gobal/firm/UnitList': [{ ID: 'c1', Name: '业主' }],
  '/api/Orz/firm/OrzCommissionedUnit': [
    { ID: 'a', Name: '余杭片区', IsArea: true, Children: [{ ID: 'c2', Name: '医院' }] },
    { ID: 'c1', Name: '业主' }
  ],
  '/api/Orz/firm/ProjectInfo/ProjectList': { data: [{ ID: 'p1', Name: '三号地块' }], count: 1 }
}

beforeEach(() => {
  vi.stubGlobal('fetch', async (asked: Request | string) => {
    // The base address lets relative texts be parsed as well. Query parameters are dropped, so
    // these tests don't notice a change in them.
    const { pathname } = new URL(typeof asked === 'string' ? asked : asked.url, 'http://server')
    return Response.json(answers[pathname] ?? {}, { status: pathname in answers ? 200 : 404 })
  })
  chooseProject({ ID: 'open', Name: '', Organization_ID: 'firm' })
})
// The selected project and the mode outlive a test, so both are reset here along with fetch.
afterEach(() => {
  vi.unstubAllGlobals()
  chooseProject(undefined)
  mode.remove()
})

// The entry whose SysUser is null is left out. Units are flattened with an area ahead of its
// children, so 余杭片区 precedes 医院, while CustomerArea keeps just the entries with IsArea.
test.each<[MemberQuery, string[]]>([
  [{ apiType: 'ProSysUser' }, ['孙晓燕']],
  [{ apiType: 'ProSysUser', ProjectID: 'other' }, ['王建国']],
  [{ apiType: 'OrzSysUser', ProjectType: 20 }, ['王建国']],
  [{ apiType: 'Department' }, ['监理部']],
  [{ apiType: 'unit' }, ['业主']],
  [{ apiType: 'CommissionedUnit' }, ['余杭片区', '医院', '业主']],
  [{ apiType: 'CustomerArea' }, ['余杭片区']],
  [{ apiType: 'Project', project: 1 }, ['三号地块']]
])('%o lists entries of the given project or organisation, otherwise of the current one', async (question, names) => {
  expect((await loadMembers(question)).map(({ UserName }) => UserName)).toEqual(names)
})

test('a page that was opened from a message lists the members of its own project', async () => {
  // The query has no ProjectID, so proId of the page on top is used instead of the selected
  // project "open".
  pages.push({ query: { proId: 'other' } } as unknown as Page)
  expect(await loadMembers({ apiType: 'ProSysUser' })).toMatchObject([{ UserName: '王建国' }])
  pages.pop()
})

// For u1, the first name comes from the member's own entry and the second from the head with type
// 1 in department d1. An applicant who isn't in the list leaves both titles without a name.
test.each([
  ['u1', ['直属领导(赵文博)', '分管领导(周立群)', '王建国']],
  ['stranger', ['直属领导', '分管领导', '王建国']]
])('in OA mode, the superiors of the applicant %s are listed first', async (ApplyUserID, names) => {
  mode.value = 'OA'
  chooseOrganisation({ ID: 'firm', Name: '' })
  const people = await loadMembers({ apiType: 'OrzSysUser', ProjectType: 20, ApplyUserID })
  expect(people.map(({ UserName }) => UserName)).toEqual(names)
  expect(people[0]?.UserID).toBe('11111111-1111-1111-1111-111111111111')
})

test('a picker shows at once what the last one has loaded, and then the current members', async () => {
  const query: MemberQuery = { apiType: 'ProSysUser' }
  await loadMembers(query)
  // The project is part of what identifies a cached list, so the same type for another project
  // finds nothing.
  expect(cachedMembers({ ...query, ProjectID: 'other' })).toBeUndefined()
  // From here each request gets the new member, which shows that the cached list is read without a
  // request and that loading asks the server again.
  vi.stubGlobal('fetch', async () => Response.json([{ SysUser: { UserID: 'u4', UserName: '钱程' } }]))
  expect(cachedMembers(query)).toMatchObject([{ UserName: '孙晓燕' }])
  expect(await loadMembers(query)).toMatchObject([{ UserName: '钱程' }])
})
