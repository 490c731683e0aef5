/** Sends a record into an approval. */
import { taskStates, workflowTypes } from '@/entities/workflow'
import { approvedAs, type Fields, homeOf, type RequestContext, type Stored } from '../area'
import { now } from '../clock'
import { throwHttpError } from '../httpError'
import { isInOrganisation, isInProject, membershipOf, personText, projects, type User } from '../people'
import { type AnyRow, newID } from '../rows'
import { mustBeCurrent } from '../saving'
import { goOn } from './flow'
import { type Instance, instances, isFree, type Template, templates } from './model'
import { findRecord, isPersonal, reopen } from './records'
import { createStepGraph } from './stepGraph'
import { createSummary } from './summary'
import { decided, taskOf } from './tasks'

/** The types of personal requests, as templates name them. */
const requests = ['请假', '外出', '出差', '加班', '补卡']

/** Whether the template is meant for the record. */
function fits({ TableNames = [], SysCustomizeTable_ID, FormUrl }: Template, TableName: string, record: AnyRow): boolean {
  if (TableName === 'SysCustomizeTableRows') return record.SysCustomizeTable_ID === SysCustomizeTable_ID
  // `ApplyType` is an index into `requests`: 0 is 请假 and 3 is 加班.
  if (TableName === 'OrzOAApplyRecords') return requests[Number(record.ApplyType)] === FormUrl
  return TableNames.includes(TableName)
}

/**
 * Describes the applicant as JSON text, as they are when the approval starts. A missing department
 * or role becomes empty text.
 */
function applicantText(user: User, organisation: string): string {
  const { depart, role } = membershipOf(user, organisation)
  return JSON.stringify({ 发起人: user.UserName, 发起人部门: depart?.Name ?? '', 发起人角色: role?.Name ?? '' })
}

/** The request names the revision of the record from which its sender has made the summary. */
export function start(call: RequestContext, sent: Fields): Instance {
  const { user, baseRevision } = call
  // Missing and null fields become empty text, not 'undefined' or 'null'.
  const text = (name: string): string => String(sent[name] ?? '')
  const [TableName, PrimaryKeyValue] = [text('TableName'), text('PrimaryKeyValue')]
  // Tells two cases of 404 apart: a table name that no record type uses, and a known one whose
  // record is gone.
  const isKnown = approvedAs(TableName).length > 0
  const { rows, record, scope } =
    findRecord(TableName, PrimaryKeyValue) ?? throwHttpError(isKnown ? '该数据不存在或已被删除' : `服务器尚未提供该审批：${TableName}`, 404)
  if (!isInProject(user, scope) && !isInOrganisation(user, scope)) throwHttpError('项目内不存在该用户', 403)
  if (isPersonal({ TableName }) && record.CreatedBy !== user.ID) throwHttpError('只能为自己的申请发起审批', 403)

  // `projects.scopeOf` finds an organisation only for a project. For a record of the organisation
  // itself, `project` is therefore undefined and the scope is used as the organisation.
  const project = projects.scopeOf(scope) && scope
  const Organization_ID = projects.scopeOf(scope) ?? scope
  // The request chooses the template, so it has to be enabled, belong to the record's organisation
  // and fit the record.
  const template = templates.find(text('WorkFlowTemplate_ID'), Organization_ID)
  if (!template?.Enabled || !fits(template, TableName, record)) return throwHttpError('该审批流程不存在或已停用')

  if (!isFree(record.AuditStatus)) throwHttpError('该数据已发起审批！', 409)
  // Has to come before `reopen`, which can write to the record and so change the revision that the
  // sender knows.
  mustBeCurrent(rows, record, call, baseRevision)
  const area = homeOf(rows) as Stored
  area.rules.approval?.beforeStart?.(record)

  const { ID, Steps, SysCustomizeTable_ID } = template
  // A record can be sent again after an earlier approval, whose steps may have left entries in it.
  reopen({ TableName, PrimaryKeyValue }, Steps)
  const graph = createStepGraph(template, record)
  // `after` passes over steps whose conditions fail. If the only step requires 金额 >= 1000000 and
  // the amount is 900000, nothing is left, and nobody could decide. The message tells this from a
  // template without steps.
  if (!graph.after(graph.start).length)
    throwHttpError(Steps.length ? '没有符合条件的审批节点，请联系管理员调整审批流程' : '该模板没有开始节点！')
  // `text` returns empty text for a missing name, hence `||` for the template's name. The
  // applicant's own task is stored as already passed, with their remark as its opinion, so that
  // the history begins with it.
  const instance = instances.insert('', {
    ID: newID(),
    InstanceName: text('InstanceName') || template.TemplateName,
    InstanceAuditStatus: 0,
    WorkFlowType: template.WorkFlowType,
    WorkFlowTemplate_ID: ID,
    // A template that is changed later doesn't change approvals that have started.
    Template: { ID, Steps, SysCustomizeTable_ID },
    TableName,
    PrimaryKeyValue,
    JsonData: createSummary(area, record, { ...call, scope }, TableName, sent.JsonData),
    NavToken: text('NavToken'),
    HideData: text('HideData'),
    Level: Number(sent.Level ?? 0),
    ProjectType: Number(sent.ProjectType ?? 0),
    Organization_ID,
    ...(project && { ProjectInfo_ID: project }),
    ApplyUserID: user.ID,
    ...(template.WorkFlowType === workflowTypes.request && { ApplyUserInfo: applicantText(user, Organization_ID) }),
    CreatedUserInfo: personText(user),
    CreatedTime: now(),
    WorkFlowInstanceTasks: [
      {
        ...taskOf(graph.start, [{ UserID: user.ID, UserName: user.UserName }]),
        ...decided(user, taskStates.passed, { Opinion: sent.Remark }),
        SignPictures: '[]'
      }
    ]
  })
  // Moves on from the applicant's step as from any decided one, and passes the request along with
  // it.
  return goOn(user, instance, graph.start, instance.WorkFlowInstanceTasks, sent)
}
