/**
 * Lists that pages share by name. A list page owns its rows and publishes them in its slot whenever it is shown;
 * the details and forms that it opens find their record there.
 */
import { defineStore } from 'pinia'
import { type ShallowRef, shallowRef } from 'vue'

interface Row {
  ID: string
}

/** Which list each mutation replaces. */
const listOf: Record<string, { store(): object; name: string }> = {}

/** One list and one mutation for each entry. */
function slots<const N extends Record<`SET_${string}`, string>>(id: string, names: N) {
  // Swaps the map around: each value becomes a key, so `SET_VIDEOLIST: 'VideoList'` gives a
  // `VideoList` list. The `const` type parameter keeps the names literal; with plain `string`
  // values the lists would lose their types.
  type Lists = { [M in keyof N as N[M] & string]: ShallowRef<readonly Row[]> }
  type Mutations = { [M in keyof N]: (rows: readonly Row[]) => void }
  // The setup function runs when the store is first used with a pinia, not when this module loads,
  // so the lists start empty then.
  const store = defineStore(id, () => {
    const module: Record<string, unknown> = {}
    for (const [mutation, name] of Object.entries<string>(names)) {
      // Shallow, so replacing the array notifies readers, but pushing to it or editing a row
      // doesn't.
      const list = shallowRef<readonly Row[]>([])
      module[name] = list
      module[mutation] = (rows: readonly Row[]) => {
        list.value = rows
      }
    }
    return module as Lists & Mutations
  })
  // Runs at module load, outside the setup function, so that `listSlot` can look up a mutation
  // whose store hasn't been used yet. The map is common to all areas: a mutation name that occurs
  // in two of them would lead to the later one.
  for (const [mutation, name] of Object.entries<string>(names)) listOf[mutation] = { store, name }
  return store
}

export const useProjectLists = slots('zj_project', {
  SET_HAZARDSOURCE: 'HazardSource',
  SET_QSISSUESLIST: 'QSissuesList',
  SET_SAMPLELIST: 'sampleList',
  SET_SIDESTATIONLIST: 'sideStationList',
  SET_PARALLELTESTINGLIST: 'parallelTestingList',
  SET_ACCEOTANCELIST: 'acceptanceList',
  SET_VISITSGLIST: 'visitsgList',
  SET_INSPECTIONLIST: 'inspectionList',
  SET_RECTIFICATIONLIST: 'RectificationList',
  SET_TEAMEDUCATIONLIST: 'TeamEducationList',
  SET_PROJECTCOSTLIST: 'ProjectCostList',
  SET_SAFETYFUNDLIST: 'SafetyFundList',
  SET_EXITWITNESSLIST: 'ExitWitnessList'
})

export const useMobileLists = slots('QRmobile', {
  SET_CLARIFICAITIONLIST: 'clarificaitonList',
  SET_PROJECTWORKERLIST: 'projectWorkerList',
  SET_PROJECTSAVEASSESSLIST: 'projectSaveAssessList',
  SET_PROJECTONLINEMEETINGLIST: 'ProjectOnlineMeetingList'
})

/**
 * List names can't be derived from the mutations: `SET_DRAWIMGINDEXLIST` replaces
 * `DrawingIndexList`. So both are spelled out, and callers depend on either spelling.
 */
export const useManagementLists = slots('projectManagement', {
  SET_CONTRACTNEWLIST: 'ContractNewList',
  SET_REPORTAPPROVALLIST: 'ReportApprovalList',
  SET_CONTRACTPLANLIST: 'ContractPlanList',
  SET_BIDPLANLIST: 'BidPlanList',
  SET_MONTHLTREPORTLIST: 'MonthlyReportList',
  SET_DRAWIMGINDEXLIST: 'DrawingIndexList',
  SET_VIDEOLIST: 'VideoList',
  SET_ACTUALMEASUREMENTLIST: 'ActualMeasurementList',
  SET_CHECKDATAENTRYLIST: 'CheckDataEntryList',
  SET_MEETINGIST: 'MeetingList',
  SET_ORZDEPARTLIST: 'OrzdepartList'
})

export const usePersonLists = slots('PersonMid', {
  SET_VERIFYPROCEDURELIST: 'VerifyProcedureList',
  SET_MESSAGENOTICELIST: 'MessageNoticeList',
  SET_QUANTITYWORKTASKLIST: 'QuantityWorkTaskList'
})

export const useOfficeLists = slots('WebOA', { SET_APPROVALFORMLIST: 'ApprovalFormList' })

/**
 * The keys of a store also include its list names and pinia's own members such as `$patch`, which
 * is why `listSlot` narrows this type to names that start with `SET_`.
 */
export type SlotName =
  | keyof ReturnType<typeof useProjectLists>
  | keyof ReturnType<typeof useMobileLists>
  | keyof ReturnType<typeof useManagementLists>
  | keyof ReturnType<typeof usePersonLists>
  | keyof ReturnType<typeof useOfficeLists>

/** The list that a mutation replaces, for whoever serves many areas. */
export function listSlot<T extends Row>(mutation: SlotName & `SET_${string}`): { rows: readonly T[] } {
  const { store, name } = listOf[mutation] as (typeof listOf)[string]
  // Creates the store if needed, so a pinia must be active when `listSlot` is called.
  const module = store() as Record<string, unknown>
  return {
    get rows() {
      // Looks the list up at each read, so a template or computed value that reads `rows` follows
      // later replacements. Destructuring `rows` would keep the array of that moment.
      return module[name] as readonly T[]
    },
    set rows(rows) {
      ;(module[mutation] as (rows: readonly Row[]) => void)(rows)
    }
  }
}
