/*
 * Builds small menus with `entry`, passes them to the conversions and compares the results as
 * strings that `names` and `drawn` make from the names. The first two tests use the same lists but
 * differ in the token of group A, which decides whether `shapeMenu` reads the work list. The
 * others cover the filter of the work menu and the fallback of the home menu.
 */
import { expect, test } from 'vitest'
import type { WorkMenuItem } from '@/entities/menu'
import { homeMenuOf, offeredMenu, shapeMenu } from './menuTree'

const entry = (Name: string, parent = '', more: Partial<WorkMenuItem> = {}): WorkMenuItem => ({
  ID: Name,
  Name,
  SysProjectNave_ID: Name,
  SysProjectNave_Parent_ID: parent,
  ModuleKey: '',
  Token: '',
  Url: `/WorkSpace/${Name}`,
  ...more
})
const names = (entries: WorkMenuItem[] = []) => entries.map(({ Name }) => Name).join(' ')
const drawn = (menu: WorkMenuItem[]) => menu.map(({ Name, children }) => `${Name}: ${names(children)}`)

const navList = [
  entry('A', '', { Token: '33524848-1e42-4c8c-ad88-0118f7118a4e' }),
  entry('A1', 'A', { NavType: '["1"]' }),
  entry('A2', 'A', { NavType: '["2"]' }),
  entry('A2a', 'A2'),
  entry('B'),
  entry('B1', 'B'),
  entry('B1a', 'B1'),
  entry('B2', 'B')
]
/**
 * W2 fits A2 by `NavType` but doesn't appear: A2 already has A2a, and only a kind without children
 * takes entries from the work list.
 */
const workList = [entry('W1', '', { NavType: '["1"]' }), entry('W1a', 'W1'), entry('W2', '', { NavType: '["2"]' })]

test('each type of special consulting becomes a group of its own, with its entries of the work list', () => {
  const { workMenu, kanbanList } = shapeMenu({ navList, workList })
  expect(drawn(workMenu)).toEqual(['A1: W1 W1a', 'A2: A2a', 'B: B1 B1a B2'])
  expect(names(kanbanList)).toBe('W1 W1a A2a B1 B1a B2')
})

test('without special consulting, the work list is ignored', () => {
  const { workMenu, kanbanList } = shapeMenu({ navList: navList.map(item => ({ ...item, Token: '' })), workList })
  // `SpliceListMenu` replaces a subgroup by its entries, so A2 and B1 vanish here, whereas `flat`
  // keeps B1 before B1a.
  expect(drawn(workMenu)).toEqual(['A: A1 A2a', 'B: B1a B2'])
  expect(kanbanList).toBeUndefined()
})

test('the work menu leaves out entries without a page, and groups that are empty without them', () => {
  const done = { ModuleKey: 'PROJECT_PLAN' }
  const group = (Name: string, more: Partial<WorkMenuItem>, ...children: WorkMenuItem[]) => entry(Name, '', { ...more, children })
  // Of the groups that end up empty, only `plain` stays: `below` has a parent, and the last two
  // have URLs that `offeredMenu` excludes.
  const menu = [
    group('kept', {}, entry('plan', '', done), entry('安全质量', '', done), entry('other', '', { ModuleKey: 'PROJECY_ACCEPTANC' })),
    group('plain', {}),
    group('below', { SysProjectNave_Parent_ID: 'x' }, entry('other')),
    group('heading', { Url: '#' }),
    group('special', { Url: 'hover_showSubMenu' })
  ]
  expect(drawn(offeredMenu(menu))).toEqual(['kept: plan', 'plain: '])
})

test('without a saved home menu, the home page shows the seven most common entries', () => {
  const keys = ['PLAN', 'DYNAMIC', 'MODEL', 'DOCUMENT', 'NEWS', 'MEMBER', 'SIDESTATION', 'VISITSG', 'NOTHING']
  const answer = { navList: keys.map(key => entry(key, '', { ModuleKey: `PROJECT_${key}` })), workList: [] }
  // `homeMenuOf` prefers the entry whose name matches too, so this one comes before DYNAMIC, which
  // has the same key and is earlier in the list.
  answer.navList.push(entry('现场动态', '', { ModuleKey: 'PROJECT_DYNAMIC' }))

  for (const nothing of ['', null, '{}', '[]']) {
    expect(names(homeMenuOf(nothing, answer))).toBe('现场动态 SIDESTATION VISITSG PLAN DYNAMIC MODEL DOCUMENT')
  }
  expect(names(homeMenuOf(JSON.stringify({ value: JSON.stringify([entry('mine')]) }), answer))).toBe('mine')
  // An empty saved list still counts as saved, because the text '[]' is truthy, so no defaults
  // replace it.
  expect(homeMenuOf({ value: '[]' }, answer)).toEqual([])
})
