/** Starts approvals. */
import { cancelPost } from '@/api/ApprovalFormList'
import { isRunning } from '@/entities/approvalStates'
import type { ApprovalInstance } from '@/entities/workflow'
import { useKept } from '@/forms/formList/drafts'
import { openDialog } from '@/runtime/present'
import { forRecord } from '@/utils/request'
import { hostLabel } from './host'
import { begin, findApproval } from './start/begin'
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
  /** The token of the menu entry whose approval templates are offered. Process cost and some office records have none. */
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

/** The IDs of the forms whose approval may have been started from this phone. */
const tried = new Set<string>()

/**
 * Keeps what an attempt has stored of a new form, as returned by `read`, in case the phone ends the app before the approval has started.
 * Returns it after the restart: then a retry continues with the same record.
 */
export function useStoredForm<T extends { ID: string }>(read: () => T | undefined): T | undefined {
  const stored = useKept(read)('stored form')
  if (stored) tried.add(stored.ID)
  return stored
}

/** Returns the latest approval of a form, which an attempt may have started although its response was lost. */
const startedBefore = async (ID: string): Promise<ApprovalInstance | null> => (tried.has(ID) ? findApproval(ID) : null)

/**
 * Call it before a retry stores other values in a new form: revokes the approval that an earlier attempt has started. Its approvers would
 * decide about the old values, and a pending form can't be changed.
 */
export async function revokeEarlierStart(ID: string): Promise<void> {
  const approval = await startedBefore(ID)
  if (approval && isRunning(approval.InstanceAuditStatus)) await cancelPost({ ID: approval.InstanceID, Host: hostLabel() })
}

/** Starts the approval without a dialog. Resolves to `true` if it was started. Shows why the server has rejected it. */
export async function startForm(form: FormStart): Promise<boolean> {
  const { PrimaryKeyValue: ID, JsonData } = form
  const earlier = await startedBefore(ID)
  // A server without idempotency keys would start it again.
  if (earlier?.JsonData === JsonData && isRunning(earlier.InstanceAuditStatus)) return true
  tried.add(ID)
  const start = () => begin({ ...form, HideData: '{}', Level: 1, NavToken: '', ProjectState: 0, ProjectType: 30 })
  // The start after a revoked approval is no retry of the one before.
  return (await forRecord(earlier?.InstanceID ?? ID, start)) === 'started'
}
