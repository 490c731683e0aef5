/*
 * Checks how an approval's tasks become the entries of its history, the final outcome and the
 * one-line status. Small factories build the tasks, and tables of cases run them through
 * `entriesOf`, `outcomeOf` and `statusOf`. The order of the tasks matters, because a later round
 * can override what an earlier one says.
 */
import { expect, test } from 'vitest'
import { stepTypes, taskStates, type WorkflowTask } from '@/entities/workflow'
import { entriesOf, outcomeOf } from './history'
import { statusOf } from './status'

const li = { UserID: 'li', UserName: '李慧敏' }
const he = { UserID: 'he', UserName: '何志强' }

/**
 * Defaults to a passed approval step without members. The name doubles as `TaskID` and `StepID`,
 * so tasks of the same name share their IDs. Attachments, signatures and stamps are JSON texts.
 */
const task = (TaskName: string, fields: Partial<WorkflowTask> = {}): WorkflowTask => ({
  TaskID: TaskName,
  StepID: TaskName,
  TaskName,
  StepType: stepTypes.approval,
  TaskStatus: taskStates.passed,
  Members: [],
  Remark: '',
  EndUserID: '',
  EndUserName: '',
  EndTime: '2026-10-14T09:42:16',
  AnnexFile: '[]',
  SignPictures: '[]',
  UseStamp: '[]',
  ...fields
})
const start = task('发起', { EndUserID: 'li', EndUserName: '李慧敏' })

test('the end step is listed last, and is labelled as the end once no other step is left', () => {
  const end = task('结束', { StepType: stepTypes.end, Remark: '归档' })
  // The end task is passed in second place to show that it is moved to the end. `nextStep` is JSON
  // text, and only `null` turns the last label into `结束`; an empty list leaves `通过`.
  const states = (nextStep: string) => entriesOf([start, end, task('部门审批')], nextStep).map(({ state }) => state)
  expect(states('null')).toEqual(['发起审批', '通过', '结束'])
  expect(states('[]')).toEqual(['发起审批', '通过', '通过'])
})

const waiting = { TaskStatus: taskStates.waiting }
const copy = { StepType: stepTypes.copy }
const time = '2026-10-14 09:42:16'
// Columns: the test's name, the changed fields, the project type, the expected name and the
// expected time. Rows without a time expect it to be undefined, as for the CC recipients, although
// the task has an `EndTime`.
test.each<[string, Partial<WorkflowTask>, number, string, string?]>([
  ['the user who has decided', { Members: [li, he], EndUserID: 'he', EndUserName: '何志强' }, 0, '何志强', time],
  ['all users who can decide', { ...waiting, Members: [li, he] }, 0, '李慧敏、何志强'],
  ["all members if a project's step names nobody", { ...waiting, Members: [{ UserID: '', UserName: '工程部' }] }, 0, '所有人员'],
  ['the superior if an OA step names nobody', waiting, 20, '部门主管'],
  ['the CC recipients, without a time', { ...copy, Members: [li, he], EndUserName: '[]' }, 0, '李慧敏、何志强'],
  ['the step if nobody is assigned to it', { StepType: stepTypes.end }, 0, '结束', time]
])('an entry names %s', (_, fields, ProjectType, name, ended) => {
  // Skips the entry of the starting task, which is there only to come first.
  const [, entry] = entriesOf([start, task('审批', fields)], '[]', ProjectType)
  expect(entry).toMatchObject({ user: { UserName: name }, time: ended })
})

const begun = (TaskStatus: number) => task('发起', { StepType: stepTypes.start, TaskStatus })
const decided = (TaskStatus: number) => task('经理', { TaskStatus, Remark: '缺资料' })
const end = (TaskStatus: number, Remark = '') => task('结束', { StepType: stepTypes.end, TaskStatus, Remark })
const { passed, returned, sentBack, revoked, waiting: open } = taskStates
// State 4 covers both a rejection and a return to the applicant, so the tasks have to tell them
// apart. A start task that was sent back means `退回`, unless a later start task has passed: then
// the second refusal counts as `不通过`.
test.each<[string, WorkflowTask[], state: number, outcome: string | undefined, last: string]>([
  ['pending', [begun(passed), decided(open)], 2, undefined, '待审核'],
  ['approved', [begun(passed), decided(passed), end(passed)], 3, '已审核', '通过'],
  ['rejected', [begun(passed), decided(returned)], 4, '不通过', '不通过'],
  ['returned to the applicant', [begun(sentBack), decided(returned)], 4, '退回', '退回'],
  ['rejected after it was returned once', [begun(sentBack), decided(returned), begun(passed), decided(returned)], 4, '不通过', '不通过'],
  ['revoked, with a reason', [begun(passed), end(revoked, '填写有误')], 5, '撤销', '撤销']
])('the history shows that an approval is %s', (_, tasks, state, outcome, last) => {
  expect(outcomeOf(tasks, state)).toBe(outcome)
  expect(entriesOf(tasks, 'null', 0, state).at(-1)?.state).toBe(last)
})

/**
 * Three members, one more than the status names: it shows two and then the total, `等3人`.
 */
const shared = { ...waiting, Members: [li, he, { UserID: 'xia', UserName: '夏雨薇' }] }
const gaveBack = task('经理', { TaskStatus: returned, EndUserName: '何志强', Remark: '缺资料' })
// `CanAudit` replaces the names by `您`. In the fifth row the form is waiting with its applicant
// again, in state 2, yet the status still tells who returned it and why, not that the user has to
// act.
test.each<[string, WorkflowTask[], state: number, CanAudit: boolean, status: object | undefined]>([
  ['the next approvers', [begun(passed), task('审批', shared)], 2, false, { text: '待李慧敏、何志强等3人审核' }],
  ['the user as the next approver', [begun(passed), task('审批', shared)], 2, true, { text: '待您审核' }],
  ['the approver who has rejected it, and the reason', [begun(passed), gaveBack], 4, false, { text: '何志强审核不通过', reason: '缺资料' }],
  ['the approver who has returned it', [begun(sentBack), gaveBack], 4, false, { text: '何志强退回', reason: '缺资料' }],
  [
    'the approver who has returned a form for correction',
    [begun(sentBack), gaveBack, begun(open)],
    2,
    true,
    { text: '何志强退回', reason: '缺资料' }
  ],
  ['nobody once it is approved', [begun(passed), end(passed)], 3, false, undefined]
])('the status names %s', (_, history, InstanceAuditStatus, CanAudit, status) => {
  // `toEqual` ignores properties that are undefined, so the rows without a `reason` also accept a
  // status that has the key but no value.
  expect(statusOf({ history, InstanceAuditStatus, ProjectType: 0, CanAudit })).toEqual(status)
})
