import { parseRecord } from '@/entities/json'
import { area, homeOf, type RequestContext, type Stored, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { type ListedProject, listed } from '../../lineProjects/listed'
import { isInProject, type Project, projects, type User } from '../../people'
import { type AnyRow, noID, type Row, table, withIDs } from '../../rows'
import { change, mustBeCurrent } from '../../saving'
import { select } from '../../select'

/** The business line of full-process consulting. */
const wholeProcess = 0

/** The location of a building project is stored in its profile. */
function withPlace(project: Project & { ProjectInfoExtend?: unknown }): Project {
  const { Province, City, Area } = { ...project, ...parseRecord(project.ProjectInfoExtend) } as Project
  return { ...project, Province, City, Area }
}

/** Returns a project with its computed fields, as all responses contain it. */
export const shownProject = (project: Project): ListedProject =>
  project.ProjectType === wholeProcess ? withPlace(project) : listed(project)

/** The user's projects, of one organisation or of all. */
export const ownProjects = (user: User, organisation?: string): ListedProject[] =>
  (organisation === undefined || organisation === noID ? projects.all() : projects.all(organisation))
    .filter(({ ID }) => isInProject(user, ID))
    .map(shownProject)

interface Setting extends Row {
  Key: string
  Value: string
}
/** The scope of each row is its project. */
const projectSettings = table<Setting>('ProjectSetting')

/** The fields that a project's members edit. Its progress and the fees for it are set elsewhere. */
const profile = [
  'Name',
  'ProjectInfoSubTable',
  'ProjectInfoExtend',
  'PointCoordinates',
  'ProjectConstructionScales',
  'ProjectConstructionScalesSum',
  'Picture',
  'AnnexFile'
]

function saveProfile(call: RequestContext & { project: string }): Project {
  const body = Object.fromEntries(profile.flatMap(name => (name in call.body ? [[name, call.body[name]]] : [])))
  if ('ProjectConstructionScales' in body) body.ProjectConstructionScales = withIDs(body.ProjectConstructionScales)
  return change(homeOf(projects) as Stored, { ...call, body }, ownProject(call, call.project) as AnyRow & Project) as AnyRow & Project
}

function ownProject(call: RequestContext, id: string): Project {
  const project = projects.find(id)
  if (!project || !isInProject(call.user, id)) return throwHttpError('项目内不存在该用户', 403)
  mustBeCurrent(projects, project, call, call.baseRevision)
  return project
}

export default [
  area(projects, {
    address: 'Pro/ProjectInfo',
    readOnly: true,
    visible: ({ ID }, { user }) => isInProject(user, ID),
    // A project stays in its organisation, even if the URL contains another one.
    beforeSave: ({ Name }, _, old) => (Name?.trim() ? old && { Organization_ID: old.Organization_ID } : throwHttpError('项目名称没有填写')),
    actions: {
      GET: call => select(ownProjects(call.user, call.scope || undefined), call).shown,
      'GET Member': call => select(ownProjects(call.user), call).shown,
      'GET {project}': call => shownProject(call.shown(ownProject(call, call.project)) as AnyRow & Project),
      'PUT {project}': call => shownProject(saveProfile(call)),
      /** Makes the project's number from a rule and a running number. */
      'POST {project}/ResetCode'(call) {
        const { body } = call
        const { ID, ProjectInfoSubTable } = ownProject(call, call.project) as Project & { ProjectInfoSubTable?: object }
        if (!body.FlowID) throwHttpError('请输入流水号')
        const ProjectCode = String(body.CodeRule).replace(/\[(.*)\]/, '$1-') + String(body.FlowID).padStart(3, '0')
        projects.update(ID, { ProjectInfoSubTable: { ...ProjectInfoSubTable, ProjectCode } } as object)
      }
    }
  }),
  service('Orz/ProjectInfo', {
    'GET GetQZProjectByUser': call => {
      const found = select(
        ownProjects(call.user, call.scope).filter(({ ProjectType }) => ProjectType === wholeProcess),
        call
      )
      return { List: found.shown, Count: found.matching.length }
    }
  }),
  area(projectSettings, {
    address: 'Pro/Setting',
    readOnly: true,
    actions: {
      /** All settings, or only the one with the given key. */
      GET: ({ scope, query, list }) => (query('key') ? projectSettings.all(scope).find(({ Key }) => Key === query('key')) : list())
    }
  }),
  area(table('ProjectModel'), { address: 'Pro/Model', readOnly: true })
]
