/** Stages of process cost projects. Each can have child projects, which belong to cost consulting. */
import { parseList, parseRecord } from '@/entities/json'
import { area, type Fields, type RequestContext, service } from '../../area'
import { now } from '../../clock'
import { throwHttpError } from '../../httpError'
import { listed, nextCode } from '../../lineProjects/listed'
import { addMenu, costLine } from '../../lineProjects/menu'
import { registrationOf } from '../../lineProjects/registration'
import { isInProject, type Project, projectMembers, projects, users } from '../../people'
import { ownRevision } from '../../revision'
import { type AnyRow, newID, type Row, table } from '../../rows'
import { newRecord } from '../../saving'

interface Part {
  ProjectInfo_ID: string
}
interface Stage extends Row {
  /**
   * Holds only the IDs of the child projects. partsOf looks up names and schedules when a stage is
   * read, so a renamed child needs no change here.
   */
  CostProjectInfoExtends?: Part[]
}
const stages = table<Stage>('CostEditingProjectStage')
const registrations = table('CostProjectInfo')

/** Returns the child projects of a stage, each with the schedule of its own registration. */
const partsOf = ({ ID }: Stage): object[] =>
  (stages.find(ID)?.CostProjectInfoExtends ?? []).map(({ ProjectInfo_ID }) => {
    // This ID is that of the registration and shadows the stage's. A child without a registration
    // falls back to an empty object, so it stays in the list with an undefined schedule.
    const { ID, Professional, UserName, SysUser_ID, BeginDate, EndDate, WorkTime, Remark } =
      registrations.all(ProjectInfo_ID)[0] ?? ({} as Partial<AnyRow>)
    const Name = projects.find(ProjectInfo_ID)?.Name
    const Revision = ownRevision(registrations, ID ?? '')
    return { ProjectInfo_ID, Name, Professional, UserName, SysUser_ID, BeginDate, EndDate, WorkTime, Remark, Revision }
  })

/** Creates a child project with members, menu and registration. Client and contract are those of the parent project. */
function createPart(call: RequestContext) {
  const { CostEditingProjectStage_ID, ProjectInfo, AdminInfo } = call.body
  // The checks from here to the administrators precede the first insert, so a request that they
  // refuse has written nothing.
  const stage = stages.find(String(CostEditingProjectStage_ID)) ?? throwHttpError('该阶段不存在或已被删除', 404)
  const above = projects.find(stages.scopeOf(stage.ID)) ?? throwHttpError('该项目不存在', 404)
  if (!isInProject(call.user, above.ID)) throwHttpError('项目内不存在该用户', 403)
  // The child is stored beside its parent, under the same organisation. The stage's list is what
  // links the two.
  const organisation = projects.scopeOf(above.ID) ?? ''
  const { Name, Description = '', Picture = null } = parseRecord(ProjectInfo) ?? {}
  if (!Name) throwHttpError('项目名称没有填写')
  // One unknown AdminID refuses the whole request, whereas an empty list passes and leaves the
  // child without a leader.
  const administrators = parseList<Fields>(AdminInfo).map(({ AdminID }) => users.find(String(AdminID)) ?? throwHttpError('请选择成员！'))

  const made = newRecord({ ...call, scope: organisation })
  // The same ID is the key of the new project and the scope of its members and registration.
  const { ID } = made
  projects.insert(organisation, { ...made, Name, Description, Picture, ProjectType: costLine, CostStatus: 0 } as unknown as Project)
  // Its creator plans it, also for somebody else.
  for (const UserID of new Set([...administrators, call.user].map(({ ID }) => ID))) projectMembers.insert(ID, { ID: newID(), UserID })
  const { CommissionedUnit, CommissionedUnitID, DelegateContact, Contact, Contract_ID, Department, Department_ID } =
    registrationOf(above) ?? ({} as Partial<AnyRow>)
  const [leader] = administrators
  // Stored under the child's ID, because partsOf takes the first registration that it finds there.
  registrations.insert(ID, {
    ...newRecord({ ...call, scope: ID }),
    ...{ CommissionedUnit, CommissionedUnitID, DelegateContact, Contact, Department, Department_ID },
    ProjectCode: nextCode(organisation),
    ConsultationType: listed(above).ConsultationType,
    DelegateTime: now().slice(0, 10),
    OrzBusinessContract_ID: Contract_ID && JSON.stringify([Contract_ID]),
    SysUser_ID: leader?.ID,
    UserName: leader?.UserName
  })
  addMenu(ID, organisation)
  // Appending keeps the children in the order of their creation. The fallback covers a stage that
  // has none yet.
  stages.update(stage.ID, { CostProjectInfoExtends: [...(stage.CostProjectInfoExtends ?? []), { ProjectInfo_ID: ID }] })
  return { ID }
}

export default [
  area(stages, {
    computed: { CostProjectInfoExtends: partsOf },
    actions: {
      'DELETE {ID}': ({ record }) => {
        // The list is read from the table by ID, not from the record passed in. A missing or empty
        // list lets the deletion go on.
        if (stages.find(record.ID)?.CostProjectInfoExtends?.length) throwHttpError('该阶段下已有子项，不能在手机上删除')
        stages.remove(record.ID)
        return record
      }
    }
  }),
  service('Orz/ProjectInfo', { 'POST CreateModuleProject': createPart })
]
