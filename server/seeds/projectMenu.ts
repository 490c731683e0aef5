/** The menu of building projects, and a customised home menu. */
import type { WorkMenuItem } from '@/entities/menu'
import { projectMenu } from '../areas/core/menus'
import { table } from '../rows'
import { stableId } from './make'
import { type Entry, groups } from './menuGroups'

/** IDs and tokens that are the same on every server. The app uses them to find menu entries and to filter records. */
const known: Record<string, { node?: string; token?: string }> = {
  '专项咨询 group': { token: '33524848-1e42-4c8c-ad88-0118f7118a4e' },
  '施工现场管理 group': { node: 'b7434574-5b44-4e78-95b3-7c3df911bd76' },
  现场动态: { node: '84894748-348b-43b5-ad25-7b437bcb8a78', token: '771ff2d9-bd8e-2aef-3a2a-59e2b7f23120' },
  安全质量问题: { node: '621c9322-9ce6-4ee0-b16e-07021d4b9121', token: 'cb6af723-06ca-449b-a922-d65ef2cfb7ba' },
  取样见证: { node: '47cf6a51-e1d0-4fdc-a9e6-7914b71e23c1', token: '5a7bffb9-3c14-e99c-947c-7ade20d1416b' },
  退场见证: { node: '966d08a0-b45d-499b-99ba-6cec00f45d88', token: 'e61e5cc0-b006-48a1-ef18-5773eb595fae' },
  平行检验: { node: '5d2a3363-dc73-4770-858a-566236e07bac', token: '1d8e9e4c-630f-aaa7-d5a0-a571dce9b0cb' },
  旁站: { node: '357af4c6-7c71-4e27-8a5b-4c8c5b2afdbd', token: '91eb1111-f62d-2b59-6622-d596126f1f2b' },
  巡视: { node: 'f14317f3-0d04-428a-a092-3a74f1df72d1', token: '4c96a655-c3f9-3702-53d0-76e0909c80dc' }
}
const nodeOf = (name: string): string => known[name]?.node ?? stableId('menu node', name)
/** The menu token of an entry's records. */
export const tokenOf = (name: string): string => known[name]?.token ?? stableId('menu token', name)

/** A group can have the same name as one of its entries or as a department. */
const asGroup = (name: string): string => `${name} group`

const node = (name: string, ModuleKey: string, Url: string, kind: number, parent?: string) => ({
  ID: name,
  Icon: '',
  IsNavigation: false,
  IsNecessary: false,
  IsWorkMenu: false,
  ModuleKey,
  NavType: JSON.stringify([String(kind)]),
  ParentName: parent ?? '',
  ProjectState: 4,
  ResultList: '[""]',
  SysProjectNave_ID: nodeOf(name),
  SysProjectNave_Parent_ID: parent ? nodeOf(asGroup(parent)) : null,
  Token: tokenOf(name),
  Url
})

function address([, , folder, fixed]: Entry): string {
  if (folder === 'hover_showSubMenu') return folder
  return `/WorkSpace/${folder}${fixed ? `/${JSON.stringify(fixed)}` : ''}`
}

const entries = [
  { ...node(asGroup('专项咨询'), 'NAV_SPECIAL', 'hover_showSubMenu', 5), Name: '专项咨询' },
  ...groups.flatMap(({ name, module, kind, special, entries }) => [
    { ...node(asGroup(name), module, '#', kind, special && '专项咨询'), Name: name },
    ...entries.map(entry => {
      const [Name, module_] = entry
      return { ...node(Name, module_, address(entry), kind, name), Name, IsWorkMenu: Boolean(special) }
    })
  ])
]

export function storeProjectMenu(project: string): void {
  for (const [Sort, entry] of entries.entries()) projectMenu.insert(project, { ...entry, ID: stableId(project, entry.ID), Sort })
}

/** The menu entry of an area's records, in the format of messages. */
export const menuEntry = (project: string, name: string): WorkMenuItem | undefined => projectMenu.find(stableId(project, name))

export function storeHomeMenu(project: string, ...names: string[]): void {
  const value = JSON.stringify(names.map(name => menuEntry(project, name)))
  table('KeyValue').insert('', { ID: `${project}mobilemenus`, value })
}
