/*
 * Checks how an address leads to a menu entry, and from there to its token, project state and
 * path, and how rights are denied. All lookups read the menus from the shared host, so the level
 * must be set before a token or path is requested. The fixtures name tokens after their entries,
 * with "token" for the one used in a workspace and "line" for the one used at other levels.
 */
import { beforeEach, expect, test } from 'vitest'
import type { WorkMenuItem } from '@/entities/menu'
import { host, useHost } from './host'
import type { Level } from './menus'
import { GetPath, Token } from './navigation'
import { IsHasLimit, IsOrzNavLimit } from './rights'

const entry = (id: string, Url: string, above?: string, more: object = {}): WorkMenuItem => ({
  ID: id,
  Name: id,
  Url,
  Token: `token ${id}`,
  NavToken: `line ${id}`,
  ModuleKey: `KEY_${id}`,
  SysProjectNave_ID: id,
  SysProjectNave_Parent_ID: above ?? null,
  ...more
})
const NavList = {
  qz_project: [
    entry('现场', '#'),
    entry('监理', '#', '现场'),
    entry('巡视', '#!/app/Home/p//WorkSpace/ProjectVisitsg', '监理'),
    entry('日志', '#!/app/Home/p/4/WorkSpace/Diary', '监理'),
    entry('自身', '#x', '自身'),
    entry('周报', '#y', 'elsewhere', { ParentName: '报告' })
  ],
  zj_project: [entry('造价', '#!/cost/Stage', undefined, { ProjectState: 2 })],
  organize: [entry('客户', '#!/office/Customer')]
}
/**
 * `NavType` is a JSON text that is searched for the current business line, here 6.
 */
const costs = entry('造价咨询', '#', '专项咨询', { NavType: '["6"]' })
const YQZD_WorkList = [entry('清单', '#!/app/Home/p//WorkSpace/Bill', '专项咨询', { ProjectState: 3 })]
const jsonNavList = [{ ...entry('专项咨询', '#'), Children: [costs] }]

const openLevel = (sysLevel: Level) =>
  useHost({ ProjectID: 'p', menus: { sysLevel, NavList, YQZD_WorkList, jsonNavList, nowNavType: '6' } })
beforeEach(() => openLevel('qz_project'))

// An exact match in the level's menu comes first. Otherwise the number is cut from the route, so
// "p/4/WorkSpace/Bill" becomes "p//WorkSpace/Bill" and is found in the work menu. Values in a JSON
// object within the route take precedence over the entry's.
test.each<[address: string, level: Level, token: string, state: number]>([
  ['http://client/#!/app/Home/p/4/WorkSpace/Diary#top?a=1', 'qz_project', 'token 日志', 0],
  ['#!/app/Home/p/4/WorkSpace/Bill', 'qz_project', 'token 清单', 3],
  ['#!/CustomKanBan/ConfigCenter/ProjectVisitsg', 'qz_project', 'token 巡视', 0],
  ['#!/any/%7B%22NavToken%22:%22T1%22,%22ProjectState%22:5%7D', 'organize', 'T1', 5],
  ['#!/any/{broken}', 'qz_project', '', 0],
  ['#!/cost/Stage', 'zj_project', 'line 造价', 2],
  ['#!/cost/Stage', 'tz_project', '', 0],
  ['#!/office/Customer', 'organize', 'line 客户', -1]
])('finds the token and state of %s at the level %s', (address, level, token, state) => {
  openLevel(level)
  expect([Token.Get(address), Token.GetProjectState(address)]).toEqual([token, state])
})

test('the path of a menu entry contains the names of its parents', () => {
  // A path of a single name is returned as empty, as for 现场. The parent of 周报 isn't in the menu,
  // so its `ParentName` is put in front.
  const ways = ['token 巡视', 'token 周报', 'token 现场', 'token 自身', 'none', 'token 清单'].map(GetPath)
  expect(ways).toEqual(['现场/监理/巡视', '报告/周报', '', '', '', '专项咨询/造价咨询/清单'])
  useHost({ menus: { sysLevel: 'qz_project', NavList, YQZD_WorkList, jsonNavList } })
  expect(GetPath('token 清单')).toBe('专项咨询/清单')
})

test('without loaded permissions, every action is denied', () => {
  // These functions return true if the action is denied, not if it is allowed.
  expect([IsHasLimit('A'), IsOrzNavLimit('A')]).toEqual([true, true])
  useHost({ OtherNav: { IsCreater: false, Data: ['A'] }, Orz_UserMenuKey: { IsCreater: true, Data: [] } })
  expect([IsHasLimit('A'), IsHasLimit('B'), IsHasLimit('A', true), IsOrzNavLimit('A')]).toEqual([false, true, true, false])
  useHost({ Orz_UserMenuKey: { IsCreater: false } })
  expect(IsOrzNavLimit('A')).toBe(true)
  Object.assign(host, { OtherNav: undefined, Orz_UserMenuKey: undefined, menus: undefined })
  expect(Token.Get('#!/cost/Stage')).toBe('')
})
