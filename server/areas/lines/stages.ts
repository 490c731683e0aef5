/** The progress of the business lines' projects: menus, stages, and tasks of cost consulting. */
import { type RequestContext, service } from '../../area'
import { now } from '../../clock'
import { throwHttpError } from '../../httpError'
import { menuOf, stagesOf } from '../../lineProjects/menu'
import { projects } from '../../people'
import { type Row, table } from '../../rows'
import { mustBeAsSeen } from '../../seenState'
import { select } from '../../select'
import { urge } from '../../workflow/urge'

interface Param {
  ID: string
  IsComplete: boolean
  CompleteDate: string | null
  /** When it was finished before it was marked as open. */
  EarlierDate?: string | null
}
interface Task extends Row {
  /** The building project, and the business line's work on it. */
  Name: string
  WorkName: string
  Parent_ID: string | null
  Professional: string
  ProgressParam?: Param[]
  CostProjectWorkTaskMembers?: object[]
}

const tasks = table<Task>('CostProjectWorkTask')

const menu = {
  'GET GetUserWorksAndNaves': (call: RequestContext) => select(menuOf(call.scope), call, undefined, 'Sort').shown,
  'GET GetProcess': (call: RequestContext) => select(stagesOf(call.scope), call, undefined, 'PlanCompleteDate').shown
}

/** The person responsible for a stage can be reminded while it is in progress, rejected or revoked. */
const waiting = [1, 4, 5]

export default [
  service('BidProjectWorkNav', menu),
  service('TenderProjectWorkNav', menu),
  service('InvestPro/WorkNav', menu),
  service('SuperPro/WorkNav', { 'GET GetUserNaves': menu['GET GetUserWorksAndNaves'] }),
  service('CostProjectWorkNav', {
    'GET GetProcess': menu['GET GetProcess'],
    'POST {stage}/Reminders': call => {
      const { scope, stage: id } = call
      const stage = stagesOf(scope).find(({ ID }) => ID === id) ?? throwHttpError('该阶段不存在', 404)
      mustBeAsSeen(call.query('SeenState'), stage.UserID)
      if (!waiting.includes(stage.AuditStatus)) throwHttpError('该阶段无需催办')
      const Title = `${projects.find(scope)?.Name}「${stage.Name}」`
      return urge(call, { ID: stage.ID, Title, NavToken: stage.Token }, [stage.UserID])
    }
  }),
  service('CostProjectWorkTaskProgress', {
    'GET NewTaskProgress': ({ scope }) => {
      const all = tasks.all(scope)
      const groups = all.filter(({ Parent_ID }) => !Parent_ID)
      return [
        groups.map(({ ID, Professional }) => ({
          Professional,
          Task: all
            .filter(({ Parent_ID }) => Parent_ID === ID)
            .map(task => ({
              ...task,
              Name: [task.Name, task.WorkName].join(''),
              CostProjectWorkTaskMember: task.CostProjectWorkTaskMembers
            }))
        }))
      ]
    },
    /** Marks a step as finished, or a finished one as open. A step that was opened by mistake gets its old date back. */
    'PUT ParamUpdate': ({ target, body: { TaskID, ParamID, SeenState } }) => {
      const task = target(tasks, TaskID)
      const done = task.ProgressParam?.find(({ ID }) => ID === ParamID) ?? throwHttpError('该进度参数不存在', 404)
      // If two users mark the same step at once, the second request must not undo the first.
      mustBeAsSeen(SeenState, String(done.IsComplete))
      const IsComplete = !done.IsComplete
      const [CompleteDate, EarlierDate] = IsComplete ? [done.EarlierDate ?? now(), null] : [null, done.CompleteDate]
      const changed = { ...done, IsComplete, CompleteDate, EarlierDate }
      tasks.update(task.ID, { ProgressParam: task.ProgressParam?.map(param => (param === done ? changed : param)) })
      return changed
    }
  })
]
