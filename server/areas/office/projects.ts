/** The organisation's projects by business line, with the filters of OA mode. */
import { type RequestContext, service } from '../../area'
import type { ListedProject } from '../../lineProjects/listed'
import { stagesOf } from '../../lineProjects/menu'
import { isInProject, projectLabel, projects } from '../../people'
import { select } from '../../select'
import { ownProjects, shownProject } from '../core/projects'
import { collected, receivables, totalsOfProjects } from '../lines/collections'

/** Filters name a project's fields also as those of the project of a line. */
const projectFields = new Map<string, (row: ListedProject) => unknown>([
  ['projectinfo', row => row],
  ['hasdelegatetime', ({ DelegateTime }) => Number(!DelegateTime)],
  ['hasprojectcode', ({ ProjectCode }) => Number(Boolean(ProjectCode))],
  ['hasnumbersequence', () => 0],
  ['numbersequence', () => 0],
  ['flowid', () => 0]
])
/** Cost projects exist on their own, or as parts of another project. */
const costProjectFields = new Map([...projectFields, ['projecttype', () => 0]])

const costLine = '1'
const newestFirst = 'CreatedTime desc'

/** The states of a fee that is collected to the extent 1, 2 or 3. */
const feeStates = { 1: 0, 2: 2, 3: 1 }

/** The amounts of a project that the lists of some business lines show. */
const moneyOf: Record<string, (project: string) => object> = {
  2(project) {
    const { EstimatedAmount, ReceivedAmount } = receivables.Bid.totals(project)
    return { BidProjectStatus: feeStates[collected(EstimatedAmount, ReceivedAmount)] }
  },
  7: project => totalsOfProjects('CostEditing', project)
}

/** Building projects without a business line. Customers, opportunities and contracts refer to them, also to those of other users. */
const construction = '5'

const ofLine = ({ user, scope }: RequestContext, line?: string): ListedProject[] =>
  line === construction
    ? projects
        .all(scope)
        .filter(({ ProjectType }) => !ProjectType)
        .map(project => (isInProject(user, project.ID) ? shownProject(project) : (projectLabel(project) as ListedProject)))
    : ownProjects(user, scope).filter(({ ProjectType }) => !line || line === '-1' || String(ProjectType) === line)

/** The parameters of the filter page beside the conditions. */
function isWanted({ query }: RequestContext): (project: ListedProject) => boolean {
  const kinds = query('consulType')?.split(',').filter(Boolean) ?? []
  const stages = query('WorkNav')?.split(',').filter(Boolean) ?? []
  const isOther = (kind = '') => !kind.includes('编制') && !kind.includes('审核')
  return ({ ConsultationType = '', WorkNav = '' }) =>
    (!kinds.length || kinds.some(kind => ConsultationType.includes(kind) || (kind === '其它' && isOther(ConsultationType)))) &&
    (!stages.length || stages.includes(WorkNav))
}

export default [
  service('Orz/ProjectInfo', {
    'GET ProjectList': call => {
      const line = call.query('projectType')
      const wantedProjects = ofLine(call, line).filter(isWanted(call))
      const order = call.query('Delay') === 'true' ? `IsDelay desc,${newestFirst}` : newestFirst
      const found = select(wantedProjects, call, line === costLine ? costProjectFields : projectFields, order)
      const data = found.shown.map(project => ({ ...project, ...moneyOf[line ?? '']?.(project.ID) }))
      return { data, count: found.matching.length }
    },
    'POST CostPro/ProjectProgress': call => {
      const found = select(ofLine(call, costLine), call, costProjectFields, newestFirst)
      return { data: found.shown, count: found.matching.length }
    }
  }),
  /** The names of a business line's stages. */
  service('GetAllWorkNavName', {
    GET: call => [...new Set(ofLine(call, call.query('proType')).flatMap(({ ID }) => stagesOf(ID).map(({ Name }) => Name)))]
  })
]
