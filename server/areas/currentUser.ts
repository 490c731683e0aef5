/*
 * Serves the menus of a project or an organisation's office, the caller's place in an
 * organisation, and their own account. The menu and membership handlers read tables by scope,
 * while the account handlers work on the caller's own row. IDs from the request are lowercased
 * before they are compared or used as a scope.
 */
import { type Call, service } from '../area'
import { ordering } from '../order'
import { isCreator, isInOrganisation, isInProject, organisationMembers, type User, users } from '../people'
import { refuse } from '../refusal'
import { type Row, table } from '../rows'
import { person } from './members'

/** An entry of a menu: of a project, or of the organisation's office. */
export interface MenuEntry extends Row {
  Name: string
  Url: string
  Sort?: number
  /** Hung below a navigation entry by its kind of consulting, not a navigation entry itself. */
  IsWork?: boolean
}

export const projectMenu = table<MenuEntry>('ProjectMenu')
export const officeMenu = table<MenuEntry>('OfficeMenu')

const bySort = ordering<MenuEntry>('Sort')

function menuOf({ user, query }: Call) {
  const project = query('projectID')?.toLowerCase() ?? ''
  if (!isInProject(user, project)) refuse('项目内不存在该用户', 403)
  const entries = projectMenu.all(project).toSorted(bySort)
  // Both lists keep the Sort order, since filter preserves it. An entry without IsWork counts as
  // navigation.
  return { navList: entries.filter(({ IsWork }) => !IsWork), workList: entries.filter(({ IsWork }) => IsWork) }
}

/** The user's place in an organisation. */
function standing(user: User, organisation: string) {
  if (!isInOrganisation(user, organisation)) refuse('组织内不存在该用户', 403)
  const member = organisationMembers.all(organisation).find(({ UserID }) => UserID === user.ID)
  const role = table('OrzRole').find(member?.RoleID, organisation)
  // Later spreads win: where the member row and the person share a field name, the response
  // carries the person's value.
  return { ...member, ...person(user.ID), Role: role, IsCreater: isCreator(user, organisation) }
}

const editable = ['UserName', 'Sex', 'Email', 'Phone', 'Position', 'ProfessionalTitle', 'IdentityCard', 'Avatar', 'SignPictures']
const record = (user: User) => ({ ...user, UserID: user.ID })
/**
 * Only the ID from the URL is lowercased, so a match relies on user.ID being lower case already.
 */
const self = (user: User, id: string): User => (id.toLowerCase() === user.ID ? user : refuse('只能查看和修改自己的资料', 403))

export const currentUser = [
  service('CurrentUser', {
    'GET GetProjectMenuInfo': menuOf,
    'GET UserMenuKeys': ({ user, query }) => {
      const organisation = query('orzID')?.toLowerCase() ?? ''
      if (organisation && !isInOrganisation(user, organisation)) refuse('组织内不存在该用户', 403)
      return { IsCreater: isCreator(user, organisation), WorkNavList: officeMenu.all(organisation).toSorted(bySort) }
    },
    'GET TransferOrz/{organisation}': ({ user, organisation }) => standing(user, organisation.toLowerCase())
  }),
  service('User', {
    'GET {id}': ({ user, id }) => record(self(user, id)),
    'PUT {id}': ({ user, id, body }) => {
      // Unlisted names are dropped without an error: a body with Phone and ID yields only Phone.
      const sent = Object.fromEntries(editable.filter(name => name in body).map(name => [name, body[name]]))
      if (sent.UserName === '') refuse('请输入用户名')
      // The ID check runs while the arguments are evaluated, so another user's ID is refused
      // before update writes anything.
      return record(users.update(self(user, id).ID, sent))
    }
  })
]
