/*
 * Describes the safety budget of a project on two levels, main items and the subitems below them.
 * Both areas spread the same `plan`, so they share the endpoints, the list store and the card, and
 * differ in their pages and fields. A main item is just a name. A subitem has a planned quantity
 * and price, from which its total is computed, and leads to a page where details are added.
 */
import { crud } from '@/api/crud'
import { addSafetyFund, deleteSafetyFund, getSafetyFundList, setSafetyFund } from '@/api/SecurityInvestment'
import { roundToCents } from '@/entities/numbers'
import { type SafetyFund, safetyFund } from '@/entities/safetyFund'
import { openPage } from '@/runtime/stack'
import { defineRecordArea } from '@/shapes/area/area'
import { paragraph } from '@/shapes/area/fields'
import { type Block, remark } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'

/**
 * Serves the page paths of both areas and the link to `AddDetails`.
 */
export const folder = '/pages/WorkSpace/SecurityInvestment'

/** The planned and the actual cost of an item. */
export const card: Block<SafetyFund> = {
  subject: 'Name',
  cells: [
    ['计划总价(元)', 'PlanSumPrice'],
    ['实物总价(元)', 'ActualSumPrice']
  ]
}

/** Main items and their subitems have the same record type and endpoint. */
const plan = {
  api: crud(getSafetyFundList, addSafetyFund, setSafetyFund, deleteSafetyFund),
  sharedList: defineSharedList('zj_project', 'SET_SAFETYFUNDLIST', 'SafetyFundList'),
  list: { card: [card] },
  button: '确定'
} as const

/**
 * `plan` comes first, so an area can override its parts.
 */
export const mainItems = defineRecordArea(safetyFund, {
  ...plan,
  name: '总项目',
  pages: { folder, form: 'addSI' },
  form: () => [{ code: 'Name', label: '总项目名称' }],
  blocks: []
})

/**
 * Names its detail page explicitly, unlike the main items, which have no blocks to show.
 */
export const items = defineRecordArea(safetyFund, {
  ...plan,
  name: '安全资金投入',
  pages: { folder, form: 'addSIson', detail: 'SIdetail' },
  // The actual figures are missing here on purpose of the data flow: this form sends the plan,
  // while the detail page shows both.
  form: () => [
    { code: 'Name', label: '项目名称' },
    { code: 'Unit', label: '单位' },
    { code: 'PlanCount', label: '计划数量', type: 'quantity' },
    { code: 'PlanPrice', label: '计划单价(元)', type: 'amount' },
    paragraph('Remark', '备注')
  ],
  // The total is computed on each save and not taken from the user. An empty quantity or price
  // counts as 0. Rounding removes floating-point remainders: 3 times 0.1 is 0.30000000000000004
  // and is stored as 0.3. The parent comes from the URL, which is why a new subitem has to be
  // opened with `parentID` and `PName`.
  complete: (values, { editing, at }) => ({
    ...values,
    PlanSumPrice: roundToCents((values.PlanCount ?? 0) * (values.PlanPrice ?? 0)),
    // Those that exist already stay where they are.
    ...(!editing && { Parent_ID: at.query.parentID, PName: at.query.PName })
  }),
  blocks: [
    {
      subject: 'Name',
      rows: [
        ['单位', 'Unit'],
        ['计划数量', 'PlanCount'],
        ['计划单价', 'PlanPrice'],
        ['计划总价', 'PlanSumPrice'],
        ['实际数量', 'ActualCount'],
        ['实际单价', 'ActualPrice'],
        ['实际总价', 'ActualSumPrice'],
        remark('Remark')
      ]
    }
  ],
  actions: ({ edit, remove }) => [
    edit,
    {
      text: '添加明细',
      // Passes the project as `proId` and the subitem as `itemId`, the names under which the
      // details page receives them.
      run: ({ ID }, { project }) => openPage(`${folder}/AddDetails`, { proId: project, itemId: ID })
    },
    remove
  ]
})
