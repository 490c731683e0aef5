import { expect, test } from 'vitest'
import { createNavigation, IsHasLimit } from './navigation'

test('an address leads to its entry, and an entry to what stands above it', () => {
  const entry = (Name: string, Url: string, id: string, above: string | null) => ({
    ...{ ID: id, Name, Url, Token: `token ${id}`, ModuleKey: `KEY_${id}` },
    ...{ SysProjectNave_ID: id, SysProjectNave_Parent_ID: above }
  })
  const nav = createNavigation(
    [entry('监理', '#', '1', null), entry('巡视', '#!/app/Home/p//WorkSpace/ProjectVisitsg', '2', '1'), entry('自身', '#x', '3', '3')],
    'p'
  )
  const addresses = [
    '#!/app/Home/p/4/WorkSpace/ProjectVisitsg?a=1',
    '#!/CustomKanBan/ConfigCenter/ProjectVisitsg',
    '#!/any/{"NavToken":"T1"}',
    '#!/unknown'
  ]
  expect(addresses.map(address => nav.Get(address))).toEqual(['token 2', 'token 2', 'T1', ''])
  expect(['token 2', 'token 3', 'none'].map(nav.GetPath)).toEqual(['监理/巡视', '自身', ''])
  const member = { IsCreater: false, Data: ['A'] }
  expect([IsHasLimit('A', member), IsHasLimit('B', member), IsHasLimit('A', member, true), IsHasLimit('A', undefined)]).toEqual([
    false,
    true,
    true,
    true
  ])
})
