/** Approvals: their instances and steps, the forms that they carry, and requests for leave. */
import type { WorkMenuItem } from '@/entities/menu'
import type { ApprovalInstance, ApprovalRow, CustomRow, CustomTable } from '@/entities/workflow'
import { as, count, del, done, get, listOf, optional, post, put, rows, withLists } from './endpoint'

/**
 * Shared by the summaries of leave and overtime, so both have the same shape.
 */
const duration = as<{ TotalDays: number; TotalHours: number }>()

/**
 * Lists hold `ApprovalRow`, not the full `ApprovalInstance` that the two requests below return.
 */
export const GetSystemWorkFlowInstance = get('/api/SystemWorkFlowInstance', listOf<ApprovalRow>())
/** The approval of a record, by the ID of the record. */
export const GetDetailCommon = get.bare('/api/SystemWorkFlowInstance/Instance/{ID}', optional<ApprovalInstance>())
/** An approval by its own ID. */
export const GetDetail = get.bare('/api/SystemWorkFlowInstance/{ID}', as<ApprovalInstance>())
/**
 * The ID here and in the next two is the approval's own, not that of its record.
 */
export const noAgreePost = post('/api/SystemWorkFlowInstance/{ID}/Reject', done)
export const agreePost = post('/api/SystemWorkFlowInstance/{ID}/Next', done)
export const cancelPost = post.anyState('/api/SystemWorkFlowInstance/{ID}/Cancel', done)
/** Starts an approval. */
export const SystemWorkFlowInstance = post('/api/SystemWorkFlowInstance', as<unknown>())
export const GetSystemWorkFlowInstanceCount = get('/api/SystemWorkFlowInstance/Count', count)
export const ReturnGet = get.bare(
  '/api/SystemWorkFlowInstance/{InstanceID}/ReturnGet/{TaskID}',
  listOf<{ StepID: string; StepName: string }>()
)
/**
 * `TaskID` is the task being decided. The body names the target as `ToStepID`, which has to be one
 * of the steps that `ReturnGet` lists for that task.
 */
export const PostReturn = post('/api/SystemWorkFlowInstance/{InstanceID}/ReturnBy/{TaskID}', done)
export const TaskRead = get.bare('/api/SystemWorkFlowInstance/{ID}/TaskRead', done)

export const GetOrzCustomizeTable = get(
  '/api/Orz/{ProjectID}/OrzCustomizeTable/GetTableByID/{ID}',
  withLists<CustomTable>('Children', 'SysCustomizeHeaders')
)
export const GetRoleModuleKey = get('/api/Orz/{OrganizeInfoID}/OrzCustomizeTable/GetRoleModuleKey', rows)

/**
 * A row is read and changed by its `PrimaryKeyValue`, whereas `GetTableRow` takes an `ID` and
 * returns several rows.
 */
export const GetOrzCustomizeTableRow = get.bare('/api/Orz/{ProjectID}/OrzCustomizeTableRow/{PrimaryKeyValue}', as<CustomRow>())
export const GetTableRow = get('/api/Orz/{ProjectID}/OrzCustomizeTableRow/{ID}/GetRows', listOf<CustomRow>())
export const OrzCustomizeTableRow = post('/api/Orz/{ProjectID}/OrzCustomizeTableRow', as<CustomRow>('record'))
/**
 * A second name for the same request: a change to `OrzCustomizeTableRow` applies to callers of
 * both.
 */
export const PostSubtabulation = OrzCustomizeTableRow
export const EditCustomizeTableRow = put('/api/Orz/{ProjectID}/OrzCustomizeTableRow/{PrimaryKeyValue}', as<CustomRow>())

export const DeleteProjectContract = del('/api/Pro/{ProjectID}/ProjectContract/{ID}')

/** Payments of a contract. */
export const AddPayItem = post.apart('/api/Pro/{ProjectID}/ProjectContractPayRecord/AddPayItem', done)
export const Payment = post.apart('/api/Pro/{ProjectID}/ProjectContractPayRecord/Payment', done)
/**
 * `TemplateID` is part of the address, in its query, even though this is a POST request.
 */
export const PaymentRequest = post.apart(
  '/api/Pro/{ProjectID}/ProjectContractPayRecord/PaymentRequest?TemplateID={TemplateID}',
  as<unknown>()
)

/**
 * The organisation is called `OrganizeInfoID` here and in the summaries, but `orgID` in the
 * counts. Callers have to pass the name that stands in the address.
 */
export const AddOrzOAApplyRecord = post('/api/Orz/{OrganizeInfoID}/OrzOAApplyRecord')
export const Count = get('/api/Orz/{orgID}/OrzOAApplyRecord/Count', count)
export const GetSummaryApplyDuration = get('/api/Orz/{OrganizeInfoID}/OrzOAApplyRecord/SummaryApplyDuration', duration)
export const GetSummaryOvertimeDuration = get('/api/Orz/{OrganizeInfoID}/OrzOAApplyRecord/SummaryOvertimeDuration', duration)

/**
 * A plain number, unlike the summaries above, which split a duration into days and hours.
 */
export const GetRemainingDuration = get('/api/Orz/{orgID}/OrzUserVacationSituation/GetRemainingDuration', count)
export const GetOrzAttendanceSetting = get.bare(
  '/api/orz/{orgID}/OrganizationSetting/GetOrzAttendanceSetting',
  as<Record<string, unknown>>()
)
/** Help texts of the request forms, one for each type of leave. The first text of the other file is for going out. */
export const GetDirectives = get.bare('/dozuziz/ZJ_js/component/ProjectDocument/templateJson/tavo-leave.json', listOf<string>())
/**
 * The capitals in this address differ from those above; both have to stay as they are for a server
 * that tells them apart.
 */
export const GettavoGoOut = get.bare('/DOZuziz/ZJ_js/component/ProjectDocument/templateJson/tavo-goOut.json', listOf<string>())
/** `Pid` names the line of business: "CostPro" or "BidPro". */
export const GetUserWorksAndNaves = get.bare(
  '/api/{Pid}/{ProjectInfo_ID}/CostProjectWorkNav/GetUserWorksAndNaves?order=Sort asc',
  listOf<WorkMenuItem>()
)
