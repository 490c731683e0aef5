import { expect, test } from 'vitest'
import { stepTypes, taskStates, type WorkflowTask } from '@/entities/workflow'
import { entriesOf } from './history'

const li = { UserID: 'li', UserName: '李慧敏' }
const he = { UserID: 'he', UserName: '何志强' }

const task = (TaskName: string, fields: Partial<WorkflowTask> = {}): WorkflowTask => ({
  ...{ TaskID: TaskName, StepID: TaskName, TaskName, StepType: stepTypes.approval, TaskStatus: taskStates.passed, Members: [] },
  ...{ Remark: '', EndUserID: '', EndUserName: '', EndTime: '2026-10-14T09:42:16', AnnexFile: '[]', SignPictures: '[]', UseStamp: '[]' },
  ...fields
})
const start = task('发起', { EndUserID: 'li', EndUserName: '李慧敏' })

test('the end stands last, and is called so once no step is left', () => {
  const end = task('结束', { StepType: stepTypes.end, Remark: '归档' })
  const states = (nextStep: string) => entriesOf([start, end, task('部门审批')], nextStep).map(({ state }) => state)
  expect(states('null')).toEqual(['发起:发起审批', '部门审批:通过', '结束:结束'])
  expect(states('[]')).toEqual(['发起:发起审批', '部门审批:通过', '结束:通过'])
})

const waiting = { TaskStatus: taskStates.waiting }
const copy = { StepType: stepTypes.copy }
const time = '2026-10-14 09:42:16'
test.each<[string, Partial<WorkflowTask>, number, string, string?]>([
  ['whoever decided', { Members: [li, he], EndUserID: 'he', EndUserName: '何志强' }, 0, '何志强', time],
  ['everyone who may decide', { ...waiting, Members: [li, he] }, 0, '李慧敏、何志强'],
  ['nobody by name in a project', { ...waiting, Members: [{ UserID: '', UserName: '工程部' }] }, 0, '所有人员'],
  ['nobody by name in the office', waiting, 20, '部门主管'],
  ['people who were only told, and not when', { ...copy, Members: [li, he], EndUserName: '[]' }, 0, '李慧敏、何志强'],
  ['a step without people, never its reader', { StepType: stepTypes.end }, 0, '--', time]
])('an entry names %s', (_, fields, ProjectType, name, ended) => {
  const [, entry] = entriesOf([start, task('审批', fields)], '[]', ProjectType)
  expect(entry).toMatchObject({ user: { UserName: name }, time: ended })
})
