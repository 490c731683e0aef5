import { area, type RequestContext } from '../../area'
import { throwHttpError } from '../../httpError'
import { departs, findPerson, type Member, organisationMembers, organisations, projectMembers, roles, type User, users } from '../../people'
import { type AnyRow, table } from '../../rows'
import { select } from '../../select'

const projectDeparts = table('ProjectDepart')
const projectRoles = table('ProjectRole')

/** An organisation sends each member of a project. If it is also a department of the project, the member belongs to this department. */
function departOf({ Projectepart_ID }: Member, project: string): string | undefined {
  const sender = organisations.find(Projectepart_ID)
  return (sender && projectDeparts.all(project).find(({ Name }) => Name === sender.Name)?.ID) ?? Projectepart_ID
}

/** The person, department and role that the form sends as records. */
function checkMember(member: Member, { scope, body }: RequestContext, old?: Member): Partial<Member> {
  const { SysUser, CreatedTime } = body as { SysUser?: { UserID?: string }; CreatedTime?: string }
  const UserID = SysUser?.UserID ?? member.UserID
  if (!users.find(UserID)) throwHttpError('请选择成员！')
  if (projectMembers.all(scope).some(other => other.UserID === UserID && other.ID !== member.ID)) throwHttpError('该成员已在项目中')
  return { UserID, Projectepart_ID: departOf(member, scope), ...(old && CreatedTime && { CreatedTime }) }
}

/** Clients filter lists of members by `SysUser.UserName`. */
const SysUser = ({ UserID }: Member) => findPerson(UserID)

const headOf = ({ Supervisor_ID }: AnyRow, project: string): User | undefined =>
  projectMembers.all(project).some(({ UserID }) => UserID === Supervisor_ID) ? users.find(String(Supervisor_ID)) : undefined

const inProject = {
  /** A department of the project, or the organisation that sent the person. */
  relations: { ProjectRole: projectRoles, Projectepart: [projectDeparts, organisations] },
  computed: { SysUser }
}

const ofUser = (field: 'UserName' | 'Phone' | 'Email' | 'Avatar' | 'Position') => (member: Member) => users.find(member.UserID)?.[field]

export default [
  area(projectMembers, {
    ...inProject,
    beforeSave: checkMember,
    guard: ({ UserID }, { user }, isDeletion) => {
      if (isDeletion && UserID === user.ID) throwHttpError('不能将自己移出项目，请由其他成员操作')
    },
    actions: {
      'GET {depart}/Depart': ({ scope, depart, shown }) =>
        projectMembers
          .all(scope)
          .filter(({ Projectepart_ID }) => Projectepart_ID === depart)
          .map(shown)
    }
  }),
  area(projectMembers, { ...inProject, address: 'Pro/Member', readOnly: true }),
  area(projectDeparts, {
    address: 'Pro/Depart',
    readOnly: true,
    // A member who leaves the project no longer leads one of its departments.
    computed: {
      Supervisor: (depart, { scope }) => headOf(depart, scope)?.UserName ?? '',
      Contact: (depart, { scope }) => headOf(depart, scope)?.Phone ?? '',
      Position: (depart, { scope }) => headOf(depart, scope) && depart.Position
    },
    actions: {
      /** In OA mode, the URL contains the organisation instead of a project. */
      GET: call => (organisations.find(call.scope) ? select(departs.all(call.scope), call).shown : call.list())
    }
  }),
  area(projectRoles, { address: 'Pro/Role', readOnly: true }),
  area(organisationMembers, {
    address: 'Orz/Member',
    readOnly: true,
    computed: {
      SysUser,
      UserName: ofUser('UserName'),
      Phone: ofUser('Phone'),
      Email: ofUser('Email'),
      Avatar: ofUser('Avatar'),
      Position: ofUser('Position')
    }
  }),
  area(departs, { address: 'Orz/Depart', readOnly: true }),
  area(roles, { address: 'Orz/Role', readOnly: true })
]
