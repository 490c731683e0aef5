/** The summary of a record, which its approvers read and decide about. */
import { createHash } from 'node:crypto'
import { files } from '@/entities/codecs'
import { parseRecord } from '@/entities/json'
import { workflowTypes } from '@/entities/workflow'
import type { RequestContext, Stored } from '../area'
import { shown } from '../reading'
import { ownRevision } from '../revision'
import type { AnyRow } from '../rows'
import { type Instance, isRunning, type Task } from './model'
import { findRecord } from './records'
import { stepGraphOf } from './stepGraph'

/**
 * Returns the summary of a record that is sent into an approval, as JSON text. It is made from the stored record: whatever the request
 * contains, approvers read what they approve.
 */
export function createSummary(area: Stored, record: AnyRow, call: RequestContext, TableName: string, JsonData?: unknown): string {
  const shownRecord = shown(area, call, record)
  const summary = area.rules.approval?.summary(shownRecord, { TableName, JsonData: parseRecord(JsonData) ?? {} })
  return JSON.stringify({ ...summary, 附件: files.read(record.AnnexFile), ID: record.ID })
}

/**
 * Returns the summary as JSON text. While the approval is pending, it follows what may change meanwhile: a custom form that was corrected,
 * or figures that depend on other records. Afterwards, it stays as it was decided.
 */
export function summaryOf({ TableName, PrimaryKeyValue, JsonData, InstanceAuditStatus }: Instance): string {
  const found = isRunning(InstanceAuditStatus) ? findRecord(TableName, PrimaryKeyValue) : undefined
  const refresh = found?.rules.approval?.refresh
  const summary = refresh && parseRecord(JsonData)
  return summary ? JSON.stringify(refresh(found.record, summary)) : JsonData
}

/** The rows of a custom form: the applicant's, and those of the parts that approvers fill in. Other records have none. */
function rowsOfForm({ WorkFlowType, TableName, PrimaryKeyValue }: Instance) {
  const { rows, scope = '' } = (WorkFlowType === workflowTypes.form && findRecord(TableName, PrimaryKeyValue)) || {}
  if (!rows) return []
  return (rows.all(scope) as AnyRow[])
    .filter(({ ID, Parent_ID }) => [ID, Parent_ID].includes(PrimaryKeyValue))
    .map(({ ID, Parent_ID, SysCustomizeTable_ID: form }) => ({ form, isPart: Parent_ID === PrimaryKeyValue, state: ownRevision(rows, ID) }))
}

/** Identifies what the approvers read. A decision names it as its `SeenState`. */
export function seenStateOf(instance: Instance): string {
  const parts = rowsOfForm(instance).filter(({ isPart }) => isPart)
  const content = [summaryOf(instance), ...parts.map(({ state }) => state)]
  return createHash('sha1').update(content.join()).digest('base64url').slice(0, 12)
}

/**
 * Returns the revision of the part of a custom form that the task fills in, or `undefined` if there is none. An approver who agrees has just
 * stored the part, and names its revision as `SeenState` instead of that of the summary.
 */
export function filledInState(instance: Instance, { StepID }: Task): string | undefined {
  const part = stepGraphOf(instance).find(StepID)?.SysCustomizeTable_ID
  return part ? rowsOfForm(instance).findLast(({ form }) => form === part)?.state : undefined
}
