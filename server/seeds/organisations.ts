/** The organisation and its subsidiary: departments, roles and superiors. */
import { organisations, users } from '../people'
import { type AnyRow, table } from '../rows'
import { addAccount } from '../sessions'
import { attachmentsJson, type FileKey, fileText } from './files'
import { stableId } from './make'
import { accounts, company, companyID, type Name, names, positions, staff, subsidiary, subsidiaryID, userByName } from './people'

/**
 * People without an entry get no avatar, as the lookup gives undefined.
 */
const faces: Partial<Record<Name, FileKey>> = {
  何志强: 'he',
  李慧敏: 'li',
  王建国: 'wang',
  赵文博: 'zhao',
  孙晓燕: 'sun',
  陈思远: 'chen',
  林若溪: 'lin',
  周立群: 'zhou'
}
const signatures: Partial<Record<Name, FileKey>> = { 何志强: 'signHe', 李慧敏: 'signLi', 王建国: 'signWang' }

/**
 * Stores a user for everyone in `names`, which includes the people of other companies. The users
 * have an empty scope because one person can be a member of both organisations.
 */
function storePeople(): void {
  for (const [turn, name] of names.entries()) {
    const [face, signature] = [faces[name], signatures[name]]
    users.insert('', {
      ...userByName(name),
      Phone: String(13800001001 + turn * 7),
      Email: `${1001 + turn * 7}@yanfan.example`,
      Position: positions[name],
      Avatar: face && fileText(face),
      SignPictures: signature ? attachmentsJson(signature) : '[]'
    })
  }
  for (const [login, name] of Object.entries(accounts)) addAccount(login, 'demo123', userByName(name).ID)
}

/**
 * Stores an organisation with its roles, departments and members, all under its own ID. The order
 * of names in a group matters: the first is the superior of the others.
 */
function storeOrganisation(ID: string, Name: string, departs: Partial<Record<string, readonly Name[]>>): void {
  organisations.insert('', { ID, Name, CreatedBy: userByName(accounts.admin).ID })
  // The ID comes from the scope and the name, so members can refer to a department or role by
  // computing its ID again. A position and a department must not share a name, since both become
  // OrzRole rows.
  const add = (entity: string, ...row: [name: string, fields: Omit<AnyRow, 'ID'>]) =>
    table(entity).insert(ID, { ID: stableId(ID, row[0]), ...row[1] })

  const members = Object.values(departs).flatMap(group => group ?? [])
  // The set leaves one role per position, although several people are 部门经理.
  for (const role of new Set(members.map(name => positions[name]))) add('OrzRole', role, { Name: role, RoleType: 0 })

  // The management is in charge of all departments. Requests also need the consent of the department's first person.
  const { ID: UserID, UserName } = userByName(accounts.admin)
  const OrganizationDepartHeads = [{ DepartHeadType: 1, UserID, UserName }]
  for (const [depart, group = []] of Object.entries(departs)) {
    // A department without people falls back to the administrator.
    const head = userByName(group[0] ?? accounts.admin)
    add('OrzDepart', depart, { Name: depart, OrganizationDepartHeads })
    // The member picker reads the heads of departments from the roles.
    add('OrzRole', depart, { Name: depart, RoleType: 1, OrganizationDepartHeads })
    for (const name of group) {
      // The head of a department reports to the administrator, and the others report to the head.
      // The administrator heads a department too and is therefore recorded as his own superior.
      const superior = name === head.UserName ? userByName(accounts.admin) : head
      add('OrzMember', name, {
        UserID: userByName(name).ID,
        DepartID: stableId(ID, depart),
        RoleID: stableId(ID, positions[name]),
        DirectSuperior_ID: superior.ID,
        DirectSuperior_UserName: superior.UserName
      })
    }
  }
}

export function storeOrganisations(): void {
  storePeople()
  // Object.keys keeps the order in which `staff` is written, so the first person stays the head.
  storeOrganisation(
    companyID,
    company,
    Object.fromEntries(Object.entries(staff).map(([depart, group]) => [depart, Object.keys(group) as Name[]]))
  )
  // These people are already stored as users; here they gain a second membership and keep their
  // position from `positions`.
  storeOrganisation(subsidiaryID, subsidiary, {
    管理部: ['何志强', '李慧敏'],
    造价部: ['陈思远', '许静怡', '蒋明哲', '王建国'],
    综合部: ['邓丽华', '白晓峰']
  })
}
