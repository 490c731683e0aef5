/*
 * Turns the demo records, and the projects themselves, into workflow instances with a summary and
 * a task history. Records come from the area registered for their table name, and their instances
 * are inserted in order of creation time. Templates have to be stored first, because each instance
 * takes its template ID, type and steps from the one found by menu name. Payments get a second
 * pass after insertion, which trims their items and rewrites the stored summary.
 */
import { files } from '@/entities/codecs'
import { taskStates } from '@/entities/workflow'
import { approvedAs, type RequestContext } from '../../area'
import { projectMenu } from '../../areas/core/menus'
import { projectTypes } from '../../areas/core/system'
import { payments } from '../../contracts'
import { finished, stagesOf } from '../../lineProjects/menu'
import { type Project, projects, users } from '../../people'
import { type AnyRow, table } from '../../rows'
import { type Instance, instances, states, type Template } from '../../workflow/model'
import { isPersonal } from '../../workflow/records'
import { createStepGraph } from '../../workflow/stepGraph'
import { createSummary, summaryOf } from '../../workflow/summary'
import { attachmentsJson } from '../files'
import type { Site } from '../fill'
import { pickCyclic, stableId } from '../make'
import { companyID } from '../people'
import { historyOf } from './history'
import { type Kind, moneyKinds, officeKinds, projectKinds, requestKinds } from './kinds'
import { templateOf } from './templates'

type About = Pick<Instance, 'InstanceName' | 'JsonData' | 'TableName'> & Partial<Instance>

/** Returns the approval of a record, according to the record's state. */
export function approvalOf(record: AnyRow, scope: string, template: Template, turn: number, about: About): Instance {
  const project = projects.find(scope)
  // `about` is spread last, so callers can replace a default, as ofProject does with NavToken. A
  // scope that isn't a project gets Level 1, no ProjectInfo_ID, and ProjectType 20, or 30 if the
  // approval is personal.
  const instance = {
    ID: stableId(record.ID, 'instance'),
    InstanceAuditStatus: Number(record.AuditStatus),
    WorkFlowType: template.WorkFlowType,
    WorkFlowTemplate_ID: template.ID,
    PrimaryKeyValue: record.ID,
    NavToken: String(record.NavToken ?? template.NavToken ?? ''),
    HideData: isPersonal(about) ? '{}' : JSON.stringify({ href: `#!/app/Home/${scope}`, token: template.NavToken }),
    Level: project?.ProjectType === 0 ? 0 : 1,
    ProjectType: isPersonal(about) ? 30 : (project?.ProjectType ?? 20),
    Organization_ID: companyID,
    ...(project && { ProjectInfo_ID: scope }),
    ApplyUserID: String(record.CreatedBy),
    CreatedUserInfo: String(record.CreatedUserInfo),
    CreatedTime: String(record.CreatedTime),
    ...about
  }
  return { ...instance, WorkFlowInstanceTasks: historyOf(createStepGraph(template, record), instance, turn) }
}

/** An opportunity has the name of its customer. */
function nameOf(record: AnyRow): string {
  const { SampleName, MaterialName, Title, Name, InvoiceName, OrzCommissionedUnit_ID } = record
  // A function, so that the customer is looked up only if all five names are null or undefined. An
  // empty name still counts as a name.
  const customer = () => table('OrzCommissionedUnit').find(String(OrzCommissionedUnit_ID))?.Name
  return String(SampleName ?? MaterialName ?? Title ?? Name ?? InvoiceName ?? `商机-${customer()}`)
}

function ofKind({ menu, table: TableName, applyType, includes }: Kind, scope: string): Instance[] {
  const [area] = approvedAs(TableName)
  if (!area) throw new Error(`approvals/kinds.ts, ${menu}: no file in server/areas has "${TableName}" in \`approval.as\``)
  // Records with a zero or missing AuditStatus get no approval. The comparison is strict: a kind
  // without `applyType` takes only records whose ApplyType is undefined, not null.
  const sent = area.rows.all(scope).filter(record => record.AuditStatus && applyType === record.ApplyType && (includes?.(record) ?? true))
  return sent.map((record, turn) => {
    // The cast hides absent fields from the compiler. If the code behind createSummary starts to
    // read more of the request, add it here.
    const call = { user: users.find(String(record.CreatedBy)), scope, query: () => undefined } as unknown as RequestContext
    const about = { TableName, JsonData: createSummary(area, record, call, TableName), InstanceName: nameOf(record) }
    // Compared with undefined, since the first request type, 请假申请, has the valid applyType 0.
    if (applyType === undefined) return approvalOf(record, scope, templateOf(menu), turn, about)
    const { UserName, DepartName, RoleName } = record
    return approvalOf(record, scope, templateOf(menu), turn, {
      ...about,
      InstanceName: `${UserName}-${menu}`,
      ApplyUserInfo: JSON.stringify({ 发起人: UserName, 发起人部门: DepartName, 发起人角色: RoleName })
    })
  })
}

/** Projects of the business lines are approved before work on them starts. */
function ofProject(record: Project, turn: number): Instance {
  const { ID, Name, ProjectType } = record
  const page = projectMenu.all(ID).find(({ Url }) => Url?.startsWith('/'))
  const done = stagesOf(ID).filter(({ AuditStatus }) => AuditStatus === finished)
  const IsArchive = done.some(({ Nave_Name }) => Nave_Name?.includes('备案'))
  const about = {
    TableName: 'ProjectInfos',
    JsonData: JSON.stringify({
      项目名称: Name,
      业务类型: projectTypes[ProjectType],
      附件: files.read(attachmentsJson(['contract', '立项申请表'])),
      ID
    }),
    InstanceName: `${Name}立项`,
    NavToken: page?.Token ?? '',
    IsArchive,
    AnnexFile: IsArchive ? attachmentsJson(['contract', '备案回执']) : '[]',
    Remark: IsArchive ? '<p>已在主管部门<b>备案</b>，回执见附件。</p>' : ''
  }
  // A project with a finished stage gets 3 whatever its turn, so its approval agrees with the work
  // done. The status goes into a copy; the project record isn't changed.
  const AuditStatus = done.length ? 3 : pickCyclic([3, 2, 3, 3, 1], turn)
  return approvalOf({ ...record, AuditStatus }, ID, templateOf('项目立项'), turn, about)
}

function storeAll(found: Instance[]): void {
  for (const instance of found.toSorted((a, b) => (a.CreatedTime < b.CreatedTime ? -1 : 1))) instances.insert('', instance)
}

/** A payment has only the amounts of the approval steps that it has passed. They are part of the summary that was decided on. */
function keepAudited(instance: Instance): void {
  const { ID, PrimaryKeyValue, WorkFlowInstanceTasks } = instance
  // Tasks and items are matched by name: if only 监理审核 has passed, an item named 造价审核 is dropped.
  const passed = WorkFlowInstanceTasks.filter(({ TaskStatus }) => TaskStatus === taskStates.passed).map(({ TaskName }) => TaskName)
  const items = payments.find(PrimaryKeyValue)?.ProjectContractPayRecordItems ?? []
  payments.update(PrimaryKeyValue, { ProjectContractPayRecordItems: items.filter(({ Name }) => passed.includes(Name)) })
  // Runs after the items are cut, as they are part of the summary. The running state is only in
  // the copy given to summaryOf; the update writes JsonData alone.
  instances.update(ID, { JsonData: summaryOf({ ...instance, InstanceAuditStatus: states.running }) })
}

export function storeProjectApprovals({ project }: Site): void {
  const found = projectKinds.flatMap(kind => ofKind(kind, project))
  storeAll(found)
  for (const instance of found) if (instance.TableName === 'ProjectContractPayRecords') keepAudited(instance)
}

export function storeOfficeApprovals(): void {
  const lines = projects.all(companyID).filter(({ ProjectType }) => ProjectType)
  // One call for all, so that office, project and money approvals are sorted together. Money kinds
  // are read per project, the other kinds with the company as scope.
  storeAll([
    ...[...officeKinds, ...requestKinds].flatMap(kind => ofKind(kind, companyID)),
    ...lines.map(ofProject),
    ...lines.flatMap(({ ID }) => moneyKinds.flatMap(kind => ofKind(kind, ID)))
  ])
}
