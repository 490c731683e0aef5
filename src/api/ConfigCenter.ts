/** Panels of the dashboards and the figures that they show. */
import type { NamedID } from '@/entities/user'
import { type AnyRecord, as, type Figure, figures, get, listOf, type NamedRecord, named, rows, withLists } from './endpoint'

export { getContractPayment, getProjectDynamic } from './commons'

/** Each file lists one panel. */
const panels = listOf<AnyRecord>()

/**
 * The saved panels depend on the project in the path. The JSON files below take no project, so
 * their content is shared by the projects that fall back on them.
 */
export const getProjectCustomPanel = get('/api/Pro/{ProjectInfo_ID}/ProjectCustomPanel', rows)

/** The panels of a project that has saved none. */
export const getTotalControl = get.bare('/Config/NewFirstPageJsonData/totalControl.json', panels)
export const getTZZX = get.bare('/Config/NewFirstPageJsonData/TZZX.json', panels)
export const getKCZX = get.bare('/Config/NewFirstPageJsonData/KCZX.json', panels)
export const getSJZX = get.bare('/Config/NewFirstPageJsonData/SJZX.json', panels)
export const getZJZX = get.bare('/Config/NewFirstPageJsonData/ZJZX.json', panels)
export const getZBZX = get.bare('/Config/NewFirstPageJsonData/ZBZX.json', panels)
export const getJLZX = get.bare('/Config/NewFirstPageJsonData/JLZX.json', panels)
export const getBIMZX = get.bare('/Config/NewFirstPageJsonData/BIMZX.json', panels)

export const getReportApproval = get('/api/{ProjectInfo_ID}/ProjectReportV3/ReportApproval', figures)
/**
 * One object with three counters, not a list. The type argument is erased at compile time, so a
 * field that the server renames shows up as undefined and not as a type error.
 */
export const getProjectQSCount = get(
  '/api/{ProjectInfo_ID}/ProjectReport/OnlyProjectQsProblem',
  as<{ CurrentCount: number; CurrentComplete: number; CurrentOverdue: number }>()
)
export const getProjectQSbyLevelNew = get('/api/{ProjectInfo_ID}/Report/ProjectQSbyLevelNew', listOf<Figure>())
/**
 * The list's name is given twice: in the type for the compiler, and as a string because types no
 * longer exist at run time. Keep the two in step when the field changes.
 */
export const getBidStart = get(
  '/api/{ProjectInfo_ID}/Report/ByBidStart',
  withLists<{ Contract: Figure[]; ContractSignedMoneySum: number }>('Contract')
)
/**
 * Shaped like the reply of getBidStart, but the total beside the list is ContractCount instead of
 * ContractSignedMoneySum, so code shared by both can't read it under one name.
 */
export const getNewAlteration = get(
  '/api/{ProjectInfo_ID}/Report/NewAlteration',
  withLists<{ Contract: Figure[]; ContractCount: number }>('Contract')
)
/**
 * Both lists have to be named here, as each is a separate field of the reply.
 */
export const getInvestmentControl = get(
  '/api/{ProjectInfo_ID}/Report/InvestmentControl',
  withLists<{ dataList: AnyRecord[]; versionList: NamedID[] }>('dataList', 'versionList')
)
export interface ProcessTask extends NamedRecord {
  /**
   * Holds just an ID, so the parent's name or dates have to be looked up by it. A task may have no
   * parent, given either as null or by leaving the field out.
   */
  Parent?: { ID: string } | null
  /**
   * Each of the four dates may be null or missing. Test for that before converting: in JavaScript,
   * new Date(null) is the start of 1970, not an invalid date.
   */
  PlanStart?: string | null
  PlanEnd?: string | null
  ActualStart?: string | null
  ActualEnd?: string | null
}
export const getProcessPlan = get('/api/{ProjectInfo_ID}/Report/ProjectProcessPlan', listOf<ProcessTask>())
export const getContract = get('/api/{ProjectInfo_ID}/Report/Contract', withLists<{ Contract: Figure[] }>('Contract'))
/**
 * Entries carry their amount in TargetCost, while those of getContractMoney use
 * ContractSignedMoney. Both have a text Key.
 */
export const getContractAndBid = get(
  '/api/{ProjectInfo_ID}/ReportByContractAndBid/ByContractPlan',
  withLists<{ Contract: { Key: string; TargetCost: number }[]; TargetCostSum: number }>('Contract')
)
export const getImplementationProgress = get('/api/{ProjectInfo_ID}/ReportByContractAndBid/ByBidImplementationProgress', listOf<Figure>())
/**
 * Key is a number here, unlike the text keys of getContractAndBid, so a strict comparison with '1'
 * does not match 1.
 */
export const getBidState = get(
  '/api/{ProjectInfo_ID}/ReportByContractAndBid/ByBidProjectStage',
  listOf<{ Key: number; StartCount: number; EndCount: number; NoStartCount: number }>()
)
/**
 * The values are typed unknown, so the compiler makes callers check or cast each field before they
 * use it.
 */
export const getBidOpen = get('/api/{ProjectInfo_ID}/ReportByContractAndBid/ByBidOpen', as<Record<string, unknown>>())
export const getAdviceNotes = get(
  '/api/{ProjectInfo_ID}/ReportByContractAndBid/ByBidAdviceNotes',
  as<{ Title: string; WinningBidPrice: number; Company: string }>()
)
export const getBidFile = get('/api/{ProjectInfo_ID}/ReportByContractAndBid/ByBidFile', figures)
export const getBidProjectStageMoney = get('/api/{ProjectInfo_ID}/ReportByContractAndBid/ByBidProjectStageMoney', figures)
export const getContractMoney = get(
  '/api/{ProjectInfo_ID}/ReportByContractAndBid/ContractMoney',
  withLists<{ Contract: { Key: string; ContractSignedMoney: number }[]; ContractSignedMoneySum: number }>('Contract')
)
/**
 * Check Count before working out a share: 6 finished of 8 gives 75 per cent, but 0 of 0 gives NaN.
 */
export const getDrawingreview = get(
  '/api/{ProjectInfo_ID}/Panel/ProjectDrawingreview/state',
  listOf<{ Name: string; Count: number; Finished: number }>()
)
export const getDrawingChange = get('/api/{ProjectInfo_ID}/Panel/ProjectDrawingChange/template', listOf<Figure>())
export const getVisa = get('/api/{ProjectInfo_ID}/Panel/Visa', figures)
export const getSafe = get('/api/{ProjectInfo_ID}/Panel/QS/Safe', listOf<Figure>())
export const getQuality = get('/api/{ProjectInfo_ID}/Panel/QS/Quality', listOf<Figure>())

export const getSurveyInfo = get('/api/Pro/{ProjectInfo_ID}/ProjectSurveyInfo', rows)
export const getPlanSchemes = get('/api/Pro/Gobal/{ProjectInfo_ID}/ProjectProcessPlanSchemes', named)
export const getSchemeComparison = get('/api/Pro/{ProjectInfo_ID}/ProjectScenarioComparison', rows)
export const getModel = get('/api/Pro/Gobal/{ProjectInfo_ID}/Model', rows)

/**
 * Asks for the ten newest rows, so the length of the list is not the total number of samples. The
 * filter 1=1 holds for every row and leaves none out.
 */
export const getSampleList = get.bare('/api/Pro/{ProjectInfo_ID}/ProjectSampleTestimony?where=1=1&order=CreatedTime desc&take=10', rows)
export const getParallelTestingList = get.bare(
  '/api/Pro/{ProjectInfo_ID}/ProjectParallelTesting?where=1=1&order=CreatedTime desc&take=10',
  rows
)
/**
 * The four SupervisionReportV4 lists each sort by a date field of their own: StartTime, TourTime,
 * AcceptanceDate and ProcessingDate. Copying one URL for another list means changing the order as
 * well as the path.
 */
export const getProjectSideStation = get.bare(
  '/api/{ProjectInfo_ID}/SupervisionReportV4/ProjectSideStation?order=StartTime desc&take=10',
  rows
)
export const getProjectVisitsg = get.bare('/api/{ProjectInfo_ID}/SupervisionReportV4/ProjectVisitsg?order=TourTime desc&take=10', rows)
export const getProjectAcceptance = get.bare(
  '/api/{ProjectInfo_ID}/SupervisionReportV4/ProjectAcceptance?order=AcceptanceDate desc&take=10',
  rows
)
export const getProjectExitWitness = get.bare(
  '/api/{ProjectInfo_ID}/SupervisionReportV4/ProjectExitWitness?order=ProcessingDate desc&take=10',
  rows
)
