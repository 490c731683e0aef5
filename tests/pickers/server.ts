/** Simulates the server's responses for the pickers, with lists of any size. */
import type { Page } from 'playwright-core'

const family = [...'王赵孙周李陈林何张刘黄吴徐朱马胡郭高罗郑']
const given = ['建国', '文博', '晓燕', '立群', '慧敏', '思远', '若溪', '志强', '雨桐', '海峰', '秀兰', '子涵']
/**
 * The first digit tells the kind of record and the last twelve its number, so that IDs of
 * different kinds never collide: id(5, 1) ends in 000000000001 and starts with 5. `kind` has to be
 * a single digit.
 */
export const id = (kind: number, n: number) => `${kind}0000000-0000-4000-8000-${String(n).padStart(12, '0')}`

/**
 * Surnames repeat after 20 and given names after 12, so that a full name comes again after 60
 * members. The default 30 all differ, and from 240 on the number is added, as in 郑志强4999.
 */
export const members = (count: number) =>
  Array.from({ length: count }, (_, n) => ({
    ID: id(1, n),
    SysUser: { UserID: id(2, n), UserName: `${family[n % 20]}${given[n % 12]}${n < 240 ? '' : n}`, Avatar: null }
  }))

/**
 * The first eight departments have just these names, and later ones add their number: 4443 % 8 is
 * 3, which gives 设计单位4443.
 */
const names = ['监理项目部', '总承包项目部', '造价咨询部', '设计单位', '机电监理组', '土建监理组', '安全组', '资料组']
/** Returns a tree of departments: each has ten below it, until `count` is reached. */
export const departs = (count: number) =>
  Array.from({ length: count }, (_, n) => ({
    ID: id(3, n),
    Name: `${names[n % 8]}${n < 8 ? '' : n}`,
    Parent: n < 4 ? null : { ID: id(3, Math.floor((n - 4) / 10)) }
  }))

const file = (n: number, Suffix: string) => ({ FileID: `f${n}`, FileName: `${n}号楼施工方案${Suffix}`, Suffix, Length: 20480 })
const folders = [
  { ID: id(4, 1), Name: '施工图', Parent: null, Children: [{ ID: id(4, 2) }] },
  { ID: id(4, 2), Name: '结构', Parent: { ID: id(4, 1) }, Children: [] },
  { ID: id(4, 3), Name: '会议纪要', Parent: null, Children: [] }
]
/**
 * `AnnexFile` is JSON text inside the JSON response, and not a list. The same goes for `Source`
 * and `Value` of the settings below.
 */
const documents = [
  { ID: id(5, 1), Name: '地下室方案', ProjectFileClass: { ID: id(4, 2) }, AnnexFile: JSON.stringify([file(1, '.pdf'), file(2, '.dwg')]) },
  { ID: id(5, 2), Name: '例会纪要', ProjectFileClass: { ID: id(4, 3) }, AnnexFile: JSON.stringify([file(3, '.docx')]) }
]
const items = [
  { Name: '安全管理制度', Scoring: '<p>制度齐全，<b>责任到人</b></p>', TotalScore: '60' },
  { Name: '临时用电', Scoring: '<p>三级配电、两级保护</p>', TotalScore: '40' }
]
const templates = ['月度安全考核', '季度安全考核'].map((Name, Sort) => ({ Name, Sort, ProjectSaveAssessDetails: items }))
const kinds = ['全过程咨询管理', '造价咨询', '招标代理'].map((Name, Key) => ({ Name, Key }))
const settings = [{ Key: 'CreatedProjectType', Source: JSON.stringify(kinds), Value: JSON.stringify(kinds.map(kind => kind.Name)) }]

function projects(query: URLSearchParams) {
  // The searched word is taken out of the filter expression. Without one it is empty, which every
  // name contains.
  const word = /Contains\("(.*)"\)/.exec(query.get('where') ?? '')?.[1] ?? ''
  const all = Array.from({ length: 50 }, (_, n) => ({ ID: `${query.get('projectType')}-${n}`, Name: `${n + 1}号地块住宅项目` }))
  const found = all.filter(({ Name }) => Name.includes(word))
  const skip = Number(query.get('skip'))
  // `count` is the number of all matches, and not of the returned part: skipping 40 of 50 and
  // taking 20 returns ten projects, but still a count of 50.
  return { count: found.length, data: found.slice(skip, skip + Number(query.get('take'))) }
}

/** Responds to all requests of a page. Unknown ones fail as on the server. */
export async function answer(page: Page, size = { members: 30, departs: 30 }): Promise<void> {
  const people = members(size.members)
  const answers: [RegExp, (query: URLSearchParams) => unknown][] = [
    [/Pro\/Gobal\/.*\/Member/, () => people],
    [/Orz\/Gobal\/.*\/Member/, () => people.map(({ SysUser }) => SysUser)],
    [/Role$/, () => []],
    [/Depart$/, () => departs(size.departs)],
    [/ProjectFileClass$/, () => folders],
    [/ProjectFiles$/, () => documents],
    [/SysSetting$/, () => settings],
    [/ProjectList$/, projects],
    [/Template$/, () => templates]
  ]
  await page.route(
    url => url.pathname.startsWith('/api/'),
    route => {
      const { pathname, searchParams } = new URL(route.request().url())
      // The patterns are tried in order, and the first match responds.
      const found = answers.find(([path]) => path.test(pathname))
      return found ? route.fulfill({ json: found[1](searchParams) }) : route.fulfill({ status: 404, json: { Message: '请求错误' } })
    }
  )
}
