/** Sends records into approvals. */
import { openDialog } from '@/runtime/present'
import { begin } from './start/begin'
import type { Kind } from './start/kinds'
import StartPopup from './start/StartPopup.vue'

/** A record that may be sent into an approval. */
export interface StartRequest {
  /** Its table in the workflow, such as "ProjectSideStations", and its ID there. */
  TableName: string
  PrimaryKeyValue: string
  /** The title that the user is offered. */
  InstanceName: string
  /** What its approvers read: display texts by captions, in this order, with `附件` (its files) and `ID` at the end. */
  JsonData: Record<string, unknown>
  /** Its project; for an office record the organisation. */
  ProjectID: string
  /** The project's organisation, by default the one that the user works in. */
  Organization_ID?: string
  /** The menu entry that it stands under, whose ways are offered. Records of process costs stand under none. */
  NavToken?: string
  /** "project" by default. */
  kind?: Kind
}

/** Asks for the way and the approvers, and starts. Answers whether the approval has begun; the user has been told. */
export const startApproval = async (request: StartRequest): Promise<boolean> =>
  (await openDialog<boolean>(StartPopup, { request })) ?? false

/** A form or request that its own page has stored, and whose way is settled. */
export interface FormStart extends Pick<StartRequest, 'TableName' | 'PrimaryKeyValue' | 'InstanceName'> {
  /** JSON text. */
  JsonData: string
  Organization_ID: string
  WorkFlowTemplate_ID: string
}

/** Starts without asking. Answers whether the approval has begun; why not, the user has been told. */
export const startForm = (form: FormStart): Promise<boolean> =>
  begin({ ...form, HideData: '{}', Level: 1, NavToken: '', ProjectState: 0, ProjectType: 30 })
