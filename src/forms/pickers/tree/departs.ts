/** The trees that the department picker offers. */
import { getDepartment, getOrzSetting } from '@/api/commons'
import { treeClassList } from '@/common/trees'
import { parseList } from '@/entities/json'
import type { ActiveMember, NamedID, Person } from '@/entities/user'
import { defineSharedList } from '@/store/sharedLists'
import { organisationOf, type Place, projectOf } from '../place'

/** The root node, which isn't a record of the server. */
export const allID = '9527'

/** A department, a member in one, or a type of project. */
export interface DepartNode {
  ID: string
  Name: string
  Parent?: { ID: string } | null
  CompanyName?: string | null
  children?: DepartNode[]
  /** Only for members: their account and their department. */
  UserID?: string
  SysUser?: Person
  Projectepart?: NamedID | null
  checkedFlag?: boolean
  /** Only for project types: the names from the root down, which are also the ID, the unit of measure, and the number. */
  path?: string
  Unit?: string
  Sort?: number | string
}

/** The tree that was loaded last. */
const offered = defineSharedList<DepartNode>('projectManagement', 'SET_ORZDEPARTLIST', 'OrzdepartList')

export interface DepartSettings extends Place {
  title?: string
  /** The members to list. Without them, the departments can be selected. */
  list?: readonly ActiveMember[]
  type?: 'radio' | 'checkbox'
}

const memberNode = (member: ActiveMember): DepartNode => ({
  ...member,
  ID: member.SysUser.UserID,
  Name: member.SysUser.UserName,
  Parent: member.Projectepart,
  checkedFlag: true
})

/** Without departments and members, there is only the root. It is a choice if it has a name. */
export async function loadDeparts(place: Place, members: readonly ActiveMember[], rootName: string): Promise<DepartNode[]> {
  const departs = await getDepartment({ projectID: projectOf(place), order: 'CreatedTime asc' }, { quiet: true })
  const children = treeClassList([...(departs as DepartNode[]), ...members.map(memberNode)], 'ID', 'Parent_ID', 2)
  const tree = children.length || rootName ? [{ ID: allID, Name: rootName || '请选择', children }] : []
  offered.rows = tree
  return tree
}

interface TypeEntry {
  Name: string
  Sort: number
  Unit?: string
  Children?: TypeEntry[]
}
const typeNodes = (entries: readonly TypeEntry[], above = ''): DepartNode[] =>
  entries.map(({ Children, ...entry }) => {
    const path = above + entry.Name
    return { ...entry, ID: path, name: entry.Name, path, children: typeNodes(Children ?? [], `${path}/`) }
  })

/** The project types are part of the organisation's settings. */
export async function loadProjectTypes(place: Place): Promise<DepartNode[]> {
  const settings = await getOrzSetting({ IsHide: false, projectID: organisationOf(place) }, { quiet: true })
  return typeNodes(parseList<TypeEntry>(settings.find(({ Key }) => Key === 'ProjectTypeTree')?.Value))
}
