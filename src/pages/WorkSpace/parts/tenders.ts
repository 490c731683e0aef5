/** A project's tenders: planned under 招标规划, started and ended under 招标管理. */
import { getProjectBid } from '@/api/BidIndex'
import { deleteBidStart, getProjectBidStart, putEndContractPlan, putStaterContractPlan, setBidStart } from '@/api/BidPlan'
import { crud, wrapped } from '@/api/crud'
import { emitChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import { money } from '@/entities/codecs'
import {
  BidMethod,
  BidType,
  contractNames,
  contractSum,
  ImplementationProgress,
  ProjectPhase,
  type Tender,
  tender,
  tenderSummary
} from '@/entities/tender'
import type { FormValues } from '@/forms/formList/fields'
import { showConfirm } from '@/runtime/dialogs'
import { openPage } from '@/runtime/stack'
import { standardActions } from '@/shapes/area/actions'
import { type Action, type Area, defineRecordArea } from '@/shapes/area/area'
import { amount, attachments, moment } from '@/shapes/area/fields'
import { addedBy, type DisplayField, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { kindTabs } from './kindTabs'
import TenderDates from './TenderDates.vue'

/**
 * Kept apart from the cells because only the plans show it.
 */
const stage: DisplayField<Tender> = ['招标阶段', 'ProjectState']
/**
 * The parts that both areas below have in common, including the shared list. `satisfies` checks
 * them against the area type but keeps their exact types for the spread.
 */
const described = (isPlan: boolean) =>
  ({
    heading: 'Title',
    sharedList: defineSharedList('projectManagement', 'SET_BIDPLANLIST', 'BidPlanList'),
    blocks: [
      {
        subject: 'Title',
        state: ['BidStatus'],
        shares: [
          ['招标金额(元)', 'TenderAmount'],
          ['合同金额(元)', contractSum, money()]
        ]
      },
      { part: TenderDates },
      {
        cells: [
          ['合约类型', 'ContractType'],
          ...(isPlan ? [stage] : []),
          ['招标方式', 'BidMethod'],
          ['招标类别', 'BidType'],
          ['实施进展情况', 'ImplementationProgress'],
          ['审批状态', 'AuditStatus'],
          longField('招标范围', 'BidRange'),
          longField('合同名称', contractNames),
          longField('备注', 'Remark')
        ]
      }
    ]
  }) satisfies Partial<Area<Tender>>

/**
 * Both lists show this card. Its amount is the sum of the contracts, not the planned amount of the
 * tender.
 */
const card: NonNullable<Area<Tender>['list']>['card'] = [
  { subject: 'Title', state: ['BidStatus'], who: addedBy, rows: [['合同金额(元)', contractSum, money()]] }
]

const placeholder = '请输入'

/**
 * `crud` takes the requests for list, add, edit and remove in this order. The second is left
 * undefined because there is no separate request for adding.
 */
export const tenderPlans = defineRecordArea(tender, {
  ...described(true),
  name: '招标规划',
  api: wrapped(crud(getProjectBidStart, undefined, setBidStart, deleteBidStart), 'ProjectBidStart'),
  pages: { folder: '/pages/WorkSpace/BidPlan', form: 'addBidPlan' },
  list: { title: '招标规划', tabs: kindTabs, card },
  // A record without an amount starts at 0 in the form. The default replaces only undefined; null
  // would pass through.
  fill: ({ TenderAmount = 0 }) => ({ TenderAmount }),
  // The fields depend on the values: the choices for progress stay empty, with a note to choose
  // the method first, until `hasMethod` is set.
  form: ({ values }) => [
    { code: 'Title', label: '名称', placeholder },
    moment('PlanBeginDateTime', '计划开始时间'),
    moment('PlanEndDateTime', '计划结束时间'),
    moment('ActualStartDateTime', '实际开始时间'),
    moment('ActualEndDateTime', '实际结束时间'),
    amount('TenderAmount', '招标金额'),
    { code: 'BidMethod', label: '招标方式', el: 'select', list: BidMethod, placeholder, required: false },
    { code: 'ProjectState', label: '招标阶段', el: 'select', list: ProjectPhase, placeholder, required: false },
    { code: 'BidType', label: '招标类别', el: 'select', list: BidType, placeholder, required: false },
    {
      code: 'ImplementationProgress',
      label: '实施进度情况',
      el: 'select',
      placeholder,
      required: false,
      ...((values as FormValues).hasMethod ? { list: ImplementationProgress } : { list: [], note: '请先确认招标方式' })
    },
    attachments
  ],
  // `hasMethod` is no field of the form, hence the cast. It is kept among the values because
  // `form` reads it from there.
  on: ({ values }) => ({
    SelectBidMethod() {
      ;(values as FormValues).hasMethod = true
    }
  }),
  // Sends 0 for an amount that is missing, in line with `fill`.
  complete: ({ TenderAmount = 0, ...values }) => ({ ...values, TenderAmount }),
  button: '确定',
  edited: '修改成功',
  approval: { table: 'ProjectBidStarts', rows: tenderSummary(true) }
})

/** Moves a tender to its next state: it is started once, and ended once. */
const move = (
  text: string,
  BidStatus: 1 | 2,
  send: typeof putStaterContractPlan,
  [question, refusal, done]: [question: string, refusal: string, done: string]
): Action<Tender> => ({
  text,
  // `BidStatus` is the state this action leads to, and a missing state counts as 0. Starting (1)
  // is refused from state 1 on; ending (2) is still possible at 0 and 1, and refused from 2 on.
  refuse: record => (record.BidStatus ?? 0) >= BidStatus && refusal,
  // Asks first, then sends, and reports success last. If the user declines, nothing is sent.
  async run(record, { project: ProjectInfo_ID }) {
    // A tender can be given up before it has started.
    const warning = (record.BidStatus ?? 0) < BidStatus - 1 ? '该招投标尚未启动' : undefined
    // Ending a tender in state 0 shows the warning, since 0 < 2 - 1. Starting one doesn't, since 0
    // < 1 - 1 is false. The button's text drops the first two characters: 招标启动 becomes 启动.
    if (!(await showConfirm({ caption: '温馨提示！', title: question, name: record.Title, text: warning, confirmText: text.slice(2) })))
      return
    // A failed request throws here, so neither the change nor the success message is announced.
    await $tip.withLoading(send({ ProjectInfo_ID, id: record.ID }))
    // Comes after the request, so that whoever fetches the tender again in response finds its new
    // state.
    emitChange({ kind: 'stale', id: record.ID })
    $tip.toast(done)
  }
})
/**
 * The three texts are, in order, the question, the refusal and the message of success.
 */
const start = move('招标启动', 1, putStaterContractPlan, ['确定要启动招标吗?', '该招投标已启动！', '招投标启动成功！'])
const end = move('招标结束', 2, putEndContractPlan, ['确定要结束招标吗?', '该招投标已结束！', '招投标结束成功！'])

/**
 * Only the list has its own request here. Editing and removing use those of the plans, because
 * both areas work on the same tenders.
 */
const { list } = crud(getProjectBid)
const { edit: change, remove: discard } = tenderPlans.area.api

/**
 * Has neither an add request nor a form page: tenders come into being as plans, and are started,
 * ended and approved here.
 */
export const tenders = defineRecordArea(tender, {
  ...described(false),
  name: '招标管理',
  api: { list, edit: change, remove: discard },
  pages: { folder: '/pages/WorkSpace/BidIndex', detail: 'BidIndexDetail' },
  list: {
    title: '招标管理',
    card,
    buttons: () => [
      {
        text: '查看',
        duringApproval: true,
        // The button appears once the tender has started; a state of 0 or a missing one hides it.
        when: ({ BidStatus }) => BidStatus,
        run: ({ ID: itemId }, { project: proId }) => openPage('/pages/WorkSpace/BidIndex/tabHead', { proId, itemId })
      }
    ]
  },
  menu: '其它',
  // A tender is edited on the page where it was planned.
  actions: ({ approve, remove }) => [standardActions(tenderPlans.area).edit, start, end, ...approve, remove],
  // The same two actions as in the menu, so their refusals and questions are the same in both
  // places.
  next: () => [start, end],
  approval: { table: 'ProjectBidStarts', kind: 'tender', rows: tenderSummary(false) }
})
