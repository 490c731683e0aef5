/*
 * Describes the collection plans of a project: their list with totals, form, detail page and
 * approval. Reads and writes go through `crud`, and the project loaded beforehand supplies some
 * fields of a new plan. From a plan, the user moves on to its invoice requests, which stay closed
 * until the plan's approval is agreed. The plan's ID then travels in the page query and identifies
 * the plan there.
 */
import { crud } from '@/api/crud'
import {
  addCostEditingProjectReceivablePlan,
  deleteCostEditingProjectReceivablePlan,
  GetCostEditingProject,
  GetCostEditingProjectReceivablePlan,
  GetReceivablePlansStatistics,
  putCostEditingProjectReceivablePlan
} from '@/api/ReviewPro'
import { approvalStates } from '@/entities/approvalStates'
import { planDue, planOrigin, type ReceivablePlan, receivablePlan, receivablePlanSummary } from '@/entities/receivablePlan'
import { openPage } from '@/runtime/stack'
import { type Action, defineRecordArea } from '@/shapes/area/area'
import { amount, attachments, date, paragraph, pickOne } from '@/shapes/area/fields'
import { projectQuery } from '@/shapes/pageContext'
import { collectionTotals } from '../../../parts/blocks'
import { folder, unapproved } from './chain'
import PlanAmounts from './PlanAmounts.vue'

/** Opens the invoice requests of a plan. */
const billings: Action<ReceivablePlan> = {
  text: '开票申请',
  link: true,
  // Gives `false` for an agreed plan, so nothing is refused. For another status the result is the
  // message to the user.
  refuse: ({ AuditStatus }) => AuditStatus !== approvalStates.agreed && unapproved,
  // The plan's ID becomes the `ItemID` of the next page, together with the plan's name and status.
  run: ({ ID, Name, AuditStatus }, at) =>
    openPage(`${folder}/CostProjectBilling`, { ...projectQuery(at), ItemID: ID, itemName: Name, AuditStatus })
}

export const plans = defineRecordArea(receivablePlan, {
  name: '',
  api: crud(
    GetCostEditingProjectReceivablePlan,
    addCostEditingProjectReceivablePlan,
    putCostEditingProjectReceivablePlan,
    deleteCostEditingProjectReceivablePlan
  ),
  pages: { folder, form: 'AddProjectPayment', detail: 'ProjectPaymentDetail' },
  list: {
    title: '项目收款',
    add: { text: '添加' },
    size: 20,
    totals: {
      // Requested by project alone, so the totals don't depend on which plans the list has loaded.
      load: at => GetReceivablePlansStatistics({ ProjectInfo_ID: at.project }),
      blocks: [collectionTotals]
    },
    caption: '收款计划',
    card: [
      {
        subject: 'Name',
        rows: [
          ['预计应收款金额', 'EstimatedAmount'],
          ['收款人', 'Payee']
        ]
      }
    ],
    empty: '暂无相关数据'
  },
  // A plan can be added even if the project's record can't be loaded. It then has fewer fields.
  load: at => GetCostEditingProject({ ProjectInfo_ID: at.project }, { quiet: true }).catch(() => undefined),
  form: () => [
    { code: 'Name', label: '收款名称' },
    amount('EstimatedAmount', '预计应收款金额'),
    date('EstimatedCollectionDate', '预计收款时间'),
    pickOne('Payee', '收款人', 'OrzSysUser'),
    attachments,
    paragraph('Remark', '备注')
  ],
  // Department, commissioning unit and user are copied from the project for a new plan only. An
  // edited plan keeps the values it has, even if the project has changed since. If the project
  // couldn't be loaded, the three are undefined. The fields after them are set in both cases and
  // override the form's values.
  complete: (values, { editing, loaded: project }) => ({
    ...values,
    ...(!editing &&
      receivablePlan.fromForm({
        Department: project?.Department,
        CommissionedUnitID: project?.CommissionedUnitID,
        SysUser_ID: project?.SysUser_ID
      })),
    OrzBusinessContract_ID: '',
    IsAdd: true,
    isDisabled: true
  }),
  button: '确定',
  back: { edited: 2 },
  blocks: [{ subject: 'Name', part: PlanAmounts }, { rows: [...planDue, ...planOrigin, ['备注', 'Remark']] }],
  menu: '其他',
  // `start` is a list, hence the spread: if it is empty, it adds no action.
  actions: ({ edit, start, remove }) => [edit, ...start, billings, remove],
  next: ({ start }) => [...start, billings],
  approval: {
    table: 'CostEditingProjectReceivablePlans',
    kind: 'cost',
    isFinal: true,
    rows: receivablePlanSummary
  }
})
