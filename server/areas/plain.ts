/** Areas without rules of their own. Whoever gives one its rules takes its name away here. */
import { type Area, area, type Rules } from '../area'
import { type Row, table } from '../rows'
import { notUnderApproval } from '../workflow/records'

/**
 * Makes one area for each name in a list separated by spaces or line breaks. The trim matters: a
 * list that starts or ends with a line break would otherwise yield an empty name, and so a table
 * without a name. A name with a slash, such as InvestPro/Compiling, names its table in full and is
 * also passed as the address, family first and entity second. The rules are spread after that
 * address, so an address among them would win.
 */
const each = (names: string, rules: Rules<Row> = {}): Area[] =>
  names
    .trim()
    .split(/\s+/)
    .map(name => area(table(name), name.includes('/') ? { address: name, ...rules } : rules))

/**
 * A constant of this name lets the lists below write the rule in its short form, alone or beside a
 * shape.
 */
const readOnly = true

/**
 * A rules object applies to the whole list that it stands beside, so an entity that needs a
 * different shape, guard or write access has to move to another call. Lists without a second
 * argument get empty rules. The test that saves records back unchanged skips areas marked
 * readOnly, so removing that mark from an area it covers also makes it save that area's records.
 */
export const plain: Area[] = [
  // A project's workspace
  ...each(`
    ProjectActualMeasurement ProjectActualMeasurementItem ProjectActualMeasurementRecored ProjectBuildingProgress
    ProjectContractPlan ProjectDeviceList ProjectDeviceSource ProjectForm 
    ProjectMonthly ProjectNews ProjectNotification ProjectOnlineMeeting
    ProjectOnlineMeetingSignIn ProjectOtherTaskReply ProjectReportFile 
    ProjectStampManage ProjectWorker`),
  ...each('ProjectBid ProjectBidStart', { shape: 'List' }),
  ...each('ProjectCurrencyMeeting', { isPublic: true }),
  ...each('ProjectCurrencyMeetingReadRecord', { isPublic: true, readOnly }),
  ...each(
    `MaterialTracking MaterialTrackingTemplate ProjectAwardedContract ProjectBidFile ProjectBidNotice ProjectBidOpen
    ProjectBidRegistrationInfo ProjectCadDrawing ProjectCadDrawingClass ProjectCloudMeeting
    ProjectCustomPanel ProjectCustomizePhonePage ProjectDrawingFile ProjectDrawingFileClass
    ProjectMaterialTrackingRecord ProjectModel ProjectModelClass ProjectProcessPlanSchemes ProjectScenarioComparison
    ProjectSurveyInfo StageCost`,
    { readOnly }
  ),

  // The organisation's office
  ...each(`OrzCustomerVisitRecord OrzMaterialPrice OrzSupplier`),
  ...each('OrzCustomerOpportunities', { guard: notUnderApproval }),
  ...each('OrzActualMeasurement OrzActualMeasurementVersion OrzProblemHandling OrzSchedulingPlan OrzSetting', { readOnly }),

  // Cost consulting
  ...each(
    `CostOwnersOpinion CostProjectBilling CostProjectCheckAmount CostProjectDraft CostProjectFeedback CostProjectFile
    CostProjectFileClass CostProjectInvoice CostProjectIssueReport CostProjectLackDocument CostProjectPerformanceImport
    CostProjectQuantityWorkTask CostProjectQuantityWorkTaskPer CostProjectReceivable CostProjectReceivablePlan
    CostProjectSupplyDocument CostProjectWorkTask`,
    { readOnly }
  ),
  ...each('CostProjectInfo', { shape: 'record' }),

  // Process cost
  ...each('CostEditingProjectNews CostEditingProjectStage'),
  ...each('CostEditingProjectFile CostEditingProjectFileClass', { readOnly }),
  ...each('CostEditingProject', { shape: 'record' }),

  // Bid agency
  ...each(
    `BidProjectArchive BidProjectBilling BidProjectFile BidProjectFileClass BidProjectFileSettlementFee BidProjectInvoice
    BidProjectPublicity BidProjectReceivable BidProjectReceivablePlan BidProjectRegistrationDetail BidProjectTenderDoc`,
    { readOnly }
  ),
  ...each('BidProjectContract BidProjectInfo BidProjectOpenBid BidProjectRegistration', { shape: 'record', readOnly }),

  // Tender
  ...each(
    `TenderProjectArchive TenderProjectBidResult TenderProjectFile TenderProjectInfo TenderProjectRefund
    TenderProjectRegistration TenderProjectSecurityDeposit TenderProjectSubmit TenderRaiseDoubts`,
    { shape: 'record', readOnly }
  ),
  ...each('TenderProjectQuotes', { readOnly }),
  ...each('TenderProjectBidInfo', { shape: 'List', readOnly }),

  // Investment consulting
  ...each('InvestPro/Compiling InvestPro/ExpertReview InvestPro/ProjectArchive', { readOnly }),
  ...each('InvestPro/Manuscript InvestPro/ProjectInfo', { shape: 'record', readOnly }),

  // Supervision
  ...each('SuperPro/InfoExtend', { shape: 'record', readOnly }),
  ...each(
    `SupervisionProjectArchive SupervisionProjectContractRelation SupervisionProjectDuration SupervisionProjectDurationVersion
    SupervisionProjectFile SupervisionProjectFileClass`,
    { readOnly }
  ),

  // Everyone's
  ...each('FormTemplate', { readOnly }),
  ...each('ReportApprovalVersion')
]
