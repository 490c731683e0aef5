import { files } from '@/entities/codecs'
import { type AnyRow, table } from '../../rows'
import { annex } from '../files'
import { idOf } from '../make'
import { officeToken } from '../office/menu'
import { companyID, type Name, people, who } from '../people'
import { tokenOf } from '../projectMenu'
import type { Site } from '../site/site'
import { type Kind, officeKinds, projectKinds, requestKinds } from './kinds'
import { type Step, stepsOf, templateID } from './templates'

/** Of a record's approval: waiting for the first step, for the second, refused and revoked. */
const [waiting, underWay, refused, revoked] = [1, 2, 4, 5]
const taskStates = { waiting: 1, passed: 3, refused: 5, revoked: 7 }

const later = (moment: string, hours: number): string => new Date(Date.parse(`${moment}Z`) + hours * 3_600_000).toISOString().slice(0, 19)

/** Lists of people and words are named, times end with the minute. */
function asText(value: unknown): unknown {
  if (typeof value !== 'string') return value
  if (/^\d{4}-\d\d-\d\dT/.test(value)) return value.replace('T', ' ').slice(0, 16)
  if (!value.startsWith('[')) return value
  return (JSON.parse(value) as (string | { UserName: string })[]).map(one => (typeof one === 'string' ? one : one.UserName)).join('，')
}

const summaryOf = ({ summary }: Kind, record: AnyRow): string =>
  JSON.stringify({
    ...Object.fromEntries(Object.entries(summary).map(([caption, field]) => [caption, asText(record[field])])),
    附件: files.read(record.AnnexFile),
    ID: record.ID
  })

function taskOf(instance: string, { StepID, StepName, StepType, members }: Step, start: string, TaskStatus: number) {
  const [first = '李慧敏'] = members
  const isDone = TaskStatus !== taskStates.waiting
  return {
    TaskID: idOf(instance, StepID),
    StepID,
    TaskName: StepName,
    StepType,
    TaskStatus,
    Members: JSON.parse(people(...members)),
    Remark: { 3: '同意。', 5: '资料不齐，请补充后重新提交。' }[TaskStatus] ?? '',
    EndUserID: isDone ? who(first).ID : '',
    EndUserName: isDone ? first : '',
    EndTime: isDone ? start : null,
    AnnexFile: '[]',
    SignPictures: isDone && first === '李慧敏' ? annex('signLi') : '[]',
    UseStamp: '[]'
  }
}

/** How far the approval has come, from its start on. */
function tasksOf(instance: string, kind: Kind, applicant: Name, start: string, status: number) {
  const [first, second, copies] = stepsOf(kind.menu) as [Step, Step, Step]
  const begin = { ...first, StepID: idOf(kind.menu, '发起'), StepName: '发起审批', StepType: 0, members: [applicant] }
  const task = (step: Step, hours: number, state: number) => taskOf(instance, step, later(start, hours), state)
  const begun = { ...task(begin, 0, taskStates.passed), Remark: '' }
  if (status === waiting) return [begun, task(first, 0, taskStates.waiting)]
  if (status === refused) return [begun, task(first, 3, taskStates.refused)]
  if (status === revoked)
    return [
      begun,
      { ...task(begin, 2, taskStates.revoked), TaskID: idOf(instance, 'revoked'), TaskName: '结束', Remark: '填写有误，撤销后重新提交。' }
    ]
  if (status === underWay) return [begun, task(first, 2, taskStates.passed), task(second, 0, taskStates.waiting)]
  return [
    begun,
    task(first, 2, taskStates.passed),
    task(second, 5, taskStates.passed),
    task(copies, 5, taskStates.passed),
    end(instance, later(start, 5))
  ]
}

const end = (instance: string, EndTime: string) => ({
  ...taskOf(instance, { StepID: 'end', StepName: '结束', StepType: 3, members: [] }, EndTime, taskStates.passed),
  Remark: '',
  EndUserID: '',
  EndUserName: '',
  SignPictures: '[]'
})

/** The approvals of all records that have gone into one. */
function storeInstances(scope: string, kinds: Kind[], token: (menu: string) => string, about: (record: AnyRow) => object): void {
  const instances = kinds.flatMap(kind =>
    table(kind.entity)
      .all(scope)
      .filter(({ AuditStatus, ApplyType }) => AuditStatus && kind.applyType === ApplyType)
      .slice(-14)
      .map(record => {
        const InstanceID = idOf(record.ID, 'instance')
        const CreatedTime = String(record.CreatedTime)
        const { UserName } = JSON.parse(String(record.CreatedUserInfo)) as { UserName: Name }
        return {
          ID: InstanceID,
          InstanceID,
          InstanceName: String(record.SampleName ?? record.Title ?? record.Name ?? record.KeyPerson),
          InstanceAuditStatus: Number(record.AuditStatus),
          WorkFlowType: 0,
          WorkFlowTemplate_ID: templateID(kind.menu),
          JsonData: summaryOf(kind, record),
          TableName: kind.table,
          PrimaryKeyValue: record.ID,
          NavToken: token(kind.menu),
          HideData: JSON.stringify({ href: `#!/app/Home/${scope}`, token: token(kind.menu) }),
          ApplyUserID: who(UserName).ID,
          CreatedBy: who(UserName).ID,
          CreatedUserInfo: record.CreatedUserInfo,
          CreatedTime,
          Organization_ID: companyID,
          WorkFlowInstanceTasks: tasksOf(InstanceID, kind, UserName, CreatedTime, Number(record.AuditStatus)),
          ...about(record)
        }
      })
  )
  for (const instance of instances.toSorted((a, b) => (a.CreatedTime < b.CreatedTime ? -1 : 1)))
    table('SystemWorkFlowInstance').insert('', instance)
}

export const projectApprovals = ({ project }: Site): void =>
  storeInstances(project, projectKinds, tokenOf, () => ({ ProjectInfo_ID: project, ProjectType: 0, Level: 0 }))

export function officeApprovals(): void {
  storeInstances(companyID, officeKinds, officeToken, () => ({ ProjectType: 20, Level: 1 }))
  storeInstances(
    companyID,
    requestKinds,
    () => '',
    ({ UserName, DepartName, RoleName }) => ({
      ProjectType: 30,
      Level: 1,
      HideData: '{}',
      WorkFlowType: 2,
      InstanceName: `${UserName}-考勤申请`,
      ApplyUserInfo: JSON.stringify({ 发起人: UserName, 发起人部门: DepartName, 发起人角色: RoleName })
    })
  )
}
