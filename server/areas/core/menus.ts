import type { MenuEntry, WorkMenuItem } from '@/entities/menu'
import { type RequestContext, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { menuOf } from '../../lineProjects/menu'
import { ordering } from '../../order'
import { findPerson, isCreator, isInOrganisation, isInProject, organisationMembers, roles, type User } from '../../people'
import { type Row, table } from '../../rows'
import { select } from '../../select'

interface OfficeMenuItem extends MenuEntry, Row {
  Name: string
  Sort: number
  NavToken: string
}

/** The scope of each row is its project. */
export const projectMenu = table<WorkMenuItem>('ProjectMenu')
/** The scope of each row is its organisation. */
export const officeMenu = table<OfficeMenuItem>('OfficeMenu')

const bySort = ordering<{ Sort?: number }>('Sort')

function projectMenuInfo(call: RequestContext) {
  const { user, query } = call
  const project = query('projectID')?.toLowerCase() ?? ''
  if (!isInProject(user, project)) throwHttpError('项目内不存在该用户', 403)
  // Cost consulting expects a flat list.
  if (query('type') === '1') return select(menuOf(project), call, undefined, 'Sort').shown
  const entries = menuOf(project).toSorted(bySort)
  return { navList: entries.filter(({ IsWorkMenu }) => !IsWorkMenu), workList: entries.filter(({ IsWorkMenu }) => IsWorkMenu) }
}

function requireMember(user: User, organisation = ''): string {
  const id = organisation.toLowerCase()
  return isInOrganisation(user, id) ? id : throwHttpError('组织内不存在该用户', 403)
}

const currentUser = service('CurrentUser', {
  'GET GetProjectMenuInfo': projectMenuInfo,
  'GET UserMenuKeys': ({ user, query }) => {
    if (!query('orzID')) return { IsCreater: false, WorkNavList: [] }
    const organisation = requireMember(user, query('orzID'))
    return { IsCreater: isCreator(user, organisation), WorkNavList: officeMenu.all(organisation).toSorted(bySort) }
  },
  /** The user's place in an organisation. */
  'GET TransferOrz/{organisation}': call => {
    const organisation = requireMember(call.user, call.organisation)
    const place = organisationMembers.all(organisation).find(({ UserID }) => UserID === call.user.ID)
    const role = roles.find(place?.RoleID)
    return { ...place, ...findPerson(call.user.ID), Role: role ? { ...role, RoleID: role.ID } : null }
  }
})

/** The menu of one of the office's projects, with the tokens that its approvals carry. */
const officeProjectMenu = service('CostProjectWorkNav', {
  'GET GetUserWorksAndNaves': ({ scope }) =>
    menuOf(scope)
      .toSorted(bySort)
      .map(entry => ({ ...entry, NavToken: entry.Token, ProjectInfo_ID: scope }))
})

/** The user's permissions in a menu of the project. Members have all of them. */
const rights = service('RoleMenu', {
  GET: ({ scope, query }) => {
    const menu = query('MenuName')
    return projectMenu
      .all(scope)
      .filter(({ Name, ParentName }) => menu === Name || menu === ParentName)
      .map(({ Name }) => ({ MenuName: Name }))
  }
})

export default [currentUser, officeProjectMenu, rights]
