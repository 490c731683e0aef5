/** Starts approvals. */
import { GetDetailCommon } from '@/api/ApprovalFormList'
import { isRunning } from '@/entities/approvalStates'
import { openDialog } from '@/runtime/present'
import { mayBeStored } from '@/utils/request'
import { begin } from './start/begin'
import type { Kind } from './start/kinds'
import StartPopup from './start/StartPopup.vue'

/** The record for which an approval is started. */
export interface StartRequest {
  /** The name of the record's table in the workflow, such as "ProjectSideStations", and the record's ID. */
  TableName: string
  PrimaryKeyValue: string
  /** The proposed title. */
  InstanceName: string
  /** The summary for approvers: texts by their labels, in this order, with `附件` (the files) and `ID` at the end. */
  JsonData: Record<string, unknown>
  /** The revision of the record from which the summary was made. The server rejects the start if the record has changed since. */
  BaseRevision?: unknown
  /** The ID of the project; for an office record, of the organisation. */
  ProjectID: string
  /** The project's organisation. Defaults to the current one. */
  Organization_ID?: string
  /** The token of the menu entry whose approval templates are offered. Process cost records have none. */
  NavToken?: string
  /** "project" by default. */
  kind?: Kind
}

/**
 * Opens the dialog for template and approvers, and starts the approval. Resolves to `true` if it was started. Reports errors to the user
 * itself.
 */
export const startApproval = async (request: StartRequest): Promise<boolean> =>
  (await openDialog<boolean>(StartPopup, { request })) ?? false

/** A saved custom form or personal request, whose template is already known. */
export interface FormStart extends Pick<StartRequest, 'TableName' | 'PrimaryKeyValue' | 'InstanceName'> {
  /** JSON text. */
  JsonData: string
  Organization_ID: string
  WorkFlowTemplate_ID: string
}

/** The IDs of the forms whose approval this page session has tried to start. */
const tried = new Set<string>()

/** Whether an earlier attempt, whose response was lost, has started this approval. A server without idempotency keys can't tell. */
async function isStarted({ PrimaryKeyValue: ID, JsonData }: FormStart): Promise<boolean> {
  if (!tried.has(ID)) return false
  const approval = await GetDetailCommon({ ID }, { quiet: true }).catch((error: unknown) => {
    if (mayBeStored(error)) throw error
    return null
  })
  return approval?.JsonData === JsonData && isRunning(approval.InstanceAuditStatus)
}

/** Starts the approval without a dialog. Resolves to `true` if it was started. Shows why the server has rejected it. */
export async function startForm(form: FormStart): Promise<boolean> {
  if (await isStarted(form)) return true
  tried.add(form.PrimaryKeyValue)
  return (await begin({ ...form, HideData: '{}', Level: 1, NavToken: '', ProjectState: 0, ProjectType: 30 })) === 'started'
}
