import type { Person } from '@/entities/user'
import { stepTypes, taskStates } from '@/entities/workflow'
import { timeText } from '../../clock'
import { users } from '../../people'
import { approversOf } from '../../workflow/approvers'
import { type Instance, type Step, states, type Task } from '../../workflow/model'
import type { StepGraph } from '../../workflow/stepGraph'
import { end, taskOf } from '../../workflow/tasks'
import { attachmentsJson } from '../files'
import { pickCyclic, stableId } from '../make'

/** Returns a time some hours after another one, but never in the future. Approvers decide within half an hour, before the night. */
const later = (moment: string, hours: number): string => timeText(Math.min(Date.parse(`${moment}+08:00`) + hours * 3_600_000, Date.now()))

/**
 * Returns the steps in the order in which they start. Steps that start together are in one group. If the approver can choose a branch, it
 * is the first one.
 */
function stagesOf(way: StepGraph): Step[][] {
  const stages: Step[][] = []
  for (let last = [way.start]; last.length; ) {
    last = [...new Set(last.flatMap(step => (step.BranchType === 1 ? way.after(step).slice(0, 1) : way.after(step))))]
    if (last.length) stages.push(last)
  }
  return stages
}

const opinions = ['同意。', '情况属实，同意。', '已核对现场，同意报送。', '同意，请按要求归档。']

/** Returns the tasks of an approval with this state. `turn` varies the number of finished tasks. */
export function historyOf(way: StepGraph, instance: Omit<Instance, 'WorkFlowInstanceTasks'>, turn: number): Task[] {
  const { ID, CreatedTime, InstanceAuditStatus: state, ApplyUserID } = instance
  const applicant: Person = { UserID: ApplyUserID, UserName: users.find(ApplyUserID)?.UserName ?? '' }
  const opened = (step: Step): Task => {
    const members = step === way.start ? [applicant] : step.StepType === stepTypes.copy ? step.Memberes : approversOf(step, instance)
    return { ...taskOf(step, members), TaskID: stableId(ID, step.StepID) }
  }
  const by = ({ UserID, UserName }: Person, stage: number, TaskStatus: number, Remark = '') => ({
    TaskStatus,
    Remark,
    EndUserID: UserID,
    EndUserName: UserName,
    EndTime: later(CreatedTime, stage / 2)
  })
  function closed(step: Step, stage: number, TaskStatus: number, Remark: string): Task {
    const task = opened(step)
    const [first] = task.Members
    if (!first || step.StepType === stepTypes.copy) return { ...task, TaskStatus, EndTime: later(CreatedTime, stage / 2) }
    const SignPictures = users.find(first.UserID)?.SignPictures ?? '[]'
    return {
      ...task,
      ...by(first, stage, TaskStatus, Remark),
      SignPictures,
      UseStamp: step.IsWhetherToStamp ? attachmentsJson('sealCost') : '[]'
    }
  }

  const stages = stagesOf(way)
  const decisions = stages.filter(([first]) => first?.StepType === stepTypes.approval).length
  const passed = state === states.agreed ? stages.length : state === states.unreviewed ? 0 : turn % decisions
  const here = stages[passed] ?? []
  const ended = { TaskID: stableId(ID, 'end') }
  const last: Record<number, () => Task[]> = {
    [states.agreed]: () => [end({ ...ended, TaskStatus: taskStates.passed, EndTime: later(CreatedTime, passed / 2) })],
    [states.rejected]: () => here.slice(0, 1).map(step => closed(step, passed + 1, taskStates.returned, '资料不齐，请补充后重新提交。')),
    [states.revoked]: () => [end({ ...ended, ...by(applicant, passed + 1, taskStates.revoked, '填写有误，撤销后重新提交。') })]
  }
  return [
    { ...opened(way.start), ...by(applicant, 0, taskStates.passed) },
    ...stages
      .slice(0, passed)
      .flatMap((stage, place) => stage.map(step => closed(step, place + 1, taskStates.passed, pickCyclic(opinions, turn + place)))),
    ...(last[state]?.() ?? here.map(opened))
  ]
}
