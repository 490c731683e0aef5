/** Stages of a project of process costs, with the projects below them. */
import { parseList, parseRecord } from '@/entities/json'
import { area, type Fields, type RequestContext, service } from '../../area'
import { newRecord } from '../../generic'
import { throwHttpError } from '../../httpError'
import { isInProject, type Project, projectMembers, projects, users } from '../../people'
import { type AnyRow, newID, type Row, table } from '../../rows'

interface Part extends Fields {
  ProjectInfo_ID: string
}
interface Stage extends Row {
  CostProjectInfoExtends?: Part[]
}
const stages = table<Stage>('CostEditingProjectStage')
const planned = table('CostProjectInfo')

/** A part is planned in its own project. */
const partsOf = ({ ID }: Stage): Part[] =>
  (stages.find(ID)?.CostProjectInfoExtends ?? []).map(part => {
    const [plan = {} as AnyRow] = planned.all(part.ProjectInfo_ID)
    const { Professional, Name = part.Name, UserName, SysUser_ID, BeginDate, EndDate, WorkTime, Remark } = plan
    return { ...part, Professional, Name, UserName, SysUser_ID, BeginDate, EndDate, WorkTime, Remark }
  })

/** Makes a cost-consulting project below a stage, with its administrators in it. */
function createPart(call: RequestContext) {
  const { CostEditingProjectStage_ID, ProjectInfo, AdminInfo } = call.body
  const stage = stages.find(String(CostEditingProjectStage_ID)) ?? throwHttpError('该阶段不存在或已被删除', 404)
  const above = String(stages.scopeOf(stage.ID))
  if (!isInProject(call.user, above)) throwHttpError('项目内不存在该用户', 403)
  const organisation = projects.scopeOf(above) ?? throwHttpError('该项目不存在', 404)
  const { Name, Description = '', Picture = null } = parseRecord(ProjectInfo) ?? {}
  if (!Name) throwHttpError('项目名称没有填写')
  const ID = newID()
  projects.insert(organisation, {
    ...newRecord({ ...call, scope: organisation }),
    ID,
    Name,
    Description,
    Picture,
    ProjectType: 1
  } as unknown as Project)
  for (const { AdminID } of parseList<Fields>(AdminInfo)) {
    const { ID: UserID } = users.find(String(AdminID)) ?? throwHttpError('请选择成员！')
    projectMembers.insert(ID, { ID: newID(), UserID })
  }
  stages.update(stage.ID, { CostProjectInfoExtends: [...(stage.CostProjectInfoExtends ?? []), { ProjectInfo_ID: ID, Name }] })
  return { ID }
}

export default [
  area(stages, {
    computed: { CostProjectInfoExtends: partsOf },
    actions: {
      'DELETE {ID}': ({ record }) => {
        if (stages.find(record.ID)?.CostProjectInfoExtends?.length) throwHttpError('请先删除该阶段下的子项')
        stages.remove(record.ID)
        return record
      }
    }
  }),
  service('Orz/ProjectInfo', { 'POST CreateModuleProject': createPart })
]
