/*
 * Checks how the approvers of coming steps are offered, collected and validated, and whom a listed
 * approval waits for. Steps pass through `openSteps`, then `peopleFields` builds the form, and
 * `executors` turns the selection into what the server gets. Several cases run in the single mode,
 * where one person is picked per step.
 */
import { expect, test } from 'vitest'
import { type ApprovalRow, leaderIDs, stepTypes, type WorkflowStep } from '@/entities/workflow'
import { waitsFor } from '../inbox/waitsFor'
import { executors, isMixed, openSteps, peopleFields } from './approvers'

const step = (StepID: string, more: Partial<WorkflowStep> = {}): WorkflowStep => ({
  StepID,
  StepName: StepID,
  StepType: stepTypes.approval,
  IsReplaceUser: true,
  ...more
})
const people = (...ids: string[]) => ids.map(UserID => ({ UserID, UserName: UserID }))

test('approvers can be chosen for each open step, but not for fixed ones', () => {
  const steps = openSteps([step('甲'), step('定', { IsReplaceUser: false }), step('乙'), step('抄送', { StepType: stepTypes.copy })])
  // `定` is dropped as fixed and `抄送` because copy steps have no approvers. The remaining fields
  // come in reverse order of the steps, with the CC field after them.
  expect(peopleFields(steps, { ProjectID: '' }).map(({ label }) => label)).toEqual(['乙审批人', '甲审批人', '抄送人'])
  // A selection may be a list or its JSON text. An empty one yields `null`, so the step is still
  // sent.
  expect(executors(steps, { 甲: people('li', 'he'), 乙: '[]' })).toEqual([
    { StepID: '甲', Executor: ['li', 'he'] },
    { StepID: '乙', Executor: null }
  ])
})

test('each field offers only the candidates that the server accepts', () => {
  const [li, he] = [people('li'), people('he')]
  const steps = [step('甲', { Alternativeuser: li, Memberes: he }), step('定', { IsReplaceUser: false, Memberes: he }), step('乙')]
  const offered = peopleFields(steps, { apiType: 'OrzSysUser', ProjectID: '' }, true).map(
    field => 'Alternativeuser' in field && field.Alternativeuser
  )
  // In field order: `乙` has no candidates, which means everybody; the fixed `定` falls back to
  // `Memberes`; `甲` uses `Alternativeuser`; the CC field has no such property, hence `false`.
  expect(offered).toEqual([[], he, li, false])
})

test('steps without a chosen approver are left to the approval template', () => {
  const steps = openSteps([step('甲', { IsReplaceUser: false }), step('乙')], true)
  // Single mode keeps `甲` although it is fixed, sends one ID instead of a list, and leaves out
  // `乙`, for which nobody was picked.
  expect(executors(steps, { 甲: people('li') }, true)).toEqual([{ StepID: '甲', Executor: 'li' }])
})

test("a superior can't be combined with other approvers", () => {
  const mixed = (...ids: string[]) => isMixed([step('甲')], { 甲: people(...ids) })
  const { superior, head } = leaderIDs
  // A leader alone is fine; two leaders together already count as mixed.
  expect([mixed(superior, head), mixed(superior, 'li'), mixed(head), mixed('li', 'he')]).toEqual([true, true, false, false])
})

test('an approval in a list waits for the approvers of all open steps, and shows none to them', () => {
  const open = [people('li', 'he'), people('he', 'sun')].map(members => ({ WorkFlowInstanceTaskMembers: members }))
  const row = { InstanceAuditStatus: 2, ProjectType: 0, CurrentTasks: open } as ApprovalRow
  expect([waitsFor(row, 'wang'), waitsFor(row, 'sun')]).toEqual(['待li、he、sun审核', ''])
})
