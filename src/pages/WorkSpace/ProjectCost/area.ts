/*
 * Describes the cost items of one stage of a project, with their list, form and detail. The stage
 * comes from the version_ID in the query; loading and deleting pass it to the server, and a new
 * item is assigned to it. The list adds up all loaded items for its totals, and the detail
 * compares the budget, model and real sums of a single item.
 */
import { type Crud, crud, type Scope } from '@/api/crud'
import { addCost, deleteCost, editCost, getStageCostDetail } from '@/api/siteSupervision'
import { money } from '@/entities/codecs'
import { sumOf } from '@/entities/numbers'
import { realSum, type StageCost, stageCost } from '@/entities/stageCost'
import { defineRecordArea } from '@/shapes/area/area'
import { amount, line, quantity } from '@/shapes/area/fields'
import type { DisplayField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'

/** The stage to which the items of the page belong. */
const stageOf = ({ query }: Pick<Scope, 'query'>) => (query as { version_ID?: string }).version_ID ?? ''

/**
 * Only adding and editing work in the usual way. Loading and deleting also need the stage, so api
 * defines them itself.
 */
const { add, edit } = crud(getStageCostDetail, addCost, editCost)
const api: Crud = {
  add,
  edit,
  // The server returns all items of a stage at once.
  list: (at, { where, order }) => getStageCostDetail({ ProjectID: at.project, ID: stageOf(at), where, order }),
  // The server is given three IDs here: the project, the stage and the item itself.
  remove: (at, ID) => deleteCost({ ProjectInfo_ID: at.project, ProjectStageCost_ID: stageOf(at), ID })
}

/**
 * A total of 0 becomes undefined, so an empty list has no total instead of a zero.
 */
const sum = (items: readonly StageCost[], amountOf: (item: StageCost) => number | undefined) => sumOf(items.map(amountOf)) || undefined
/** Returns the difference of two sums, or nothing until both are known. */
const difference = (label: string, one: (item: StageCost) => number, other: (item: StageCost) => number): DisplayField<StageCost> => [
  `价差（${label}）`,
  item => (one(item) && other(item) ? one(item) - other(item) : undefined),
  money()
]
/**
 * The default replaces only a missing sum. The resulting 0 counts as unknown in difference: 120
 * against 100 gives 20, but 120 against 0 gives nothing.
 */
const budget = ({ SumPrice = 0 }: StageCost) => SumPrice
const model = ({ ModelSumPrice = 0 }: StageCost) => ModelSumPrice

/**
 * The unlimited list size goes with the server's answer, which isn't divided into pages. It also
 * makes the totals cover the whole stage, since they are added up from the loaded rows.
 */
export const stageCosts = defineRecordArea(stageCost, {
  name: '进度成本',
  api,
  sharedList: defineSharedList('zj_project', 'SET_PROJECTCOSTLIST', 'ProjectCostList'),
  pages: { folder: '/pages/WorkSpace/ProjectCost', form: 'AddProjectCost', detail: 'ProjectCostDetail' },
  list: {
    size: Number.POSITIVE_INFINITY,
    totals: {
      blocks: [
        {
          figures: [
            ['总合价(元)', ({ rows }) => sum(rows, budget), money()],
            ['实物总合价(元)', ({ rows }) => sum(rows, realSum), money()]
          ]
        }
      ]
    },
    card: [
      {
        subject: 'Name',
        cells: [
          ['合价', budget, money()],
          ['实物合价', realSum, money()]
        ]
      }
    ]
  },
  // The codes of the four numbers, from WorkAmount to RealPrices, are the ones that complete fills
  // in when they are left empty.
  form: () => [
    { code: 'Name', label: '项目名称', placeholder: '请输入' },
    line('CostCode', '项目编号'),
    line('Characteristics', '项目特征'),
    line('Unit', '计量单位'),
    // A change can remove works.
    { ...quantity('WorkAmount', '构件工程量'), signed: true },
    amount('Price', '综合单价'),
    { ...quantity('InKindVolume', '实物量'), signed: true },
    amount('RealPrices', '实物价')
  ],
  // Completes the values before they are sent. Missing numbers become 0: with only WorkAmount 5
  // and Price 20 entered, InKindVolume and RealPrices are sent as 0. An existing item keeps its
  // own stage, and a new one gets the stage of the page.
  complete: ({ WorkAmount = 0, Price = 0, InKindVolume = 0, RealPrices = 0, ...values }, { at, record }) => ({
    ...values,
    WorkAmount,
    Price,
    InKindVolume,
    RealPrices,
    ProjectState: 0,
    ProjectStageCost_ID: record?.ProjectStageCost_ID || stageOf(at)
  }),
  button: '确定',
  blocks: [
    {
      subject: 'Name',
      shares: [
        ['合价', 'SumPrice'],
        ['模型合价', 'ModelSumPrice'],
        ['实物合价', realSum, money()]
      ],
      rows: [difference('预算-模型', budget, model), difference('实物-预算', realSum, budget), difference('实物-模型', realSum, model)]
    },
    {
      cells: [
        ['预算量', 'WorkAmount'],
        ['综合单价', 'Price'],
        ['实物量', 'InKindVolume'],
        ['实物价', 'RealPrices'],
        ['模型量', 'ModelVolume'],
        ['计量单位', 'Unit']
      ]
    },
    {
      rows: [
        ['项目编号', 'CostCode'],
        ['项目特征', 'Characteristics'],
        ['计算方式', 'IsCalculation']
      ]
    }
  ],
  // Keeps the standard edit action but refuses it with a message for calculated items. The remove
  // action is taken over unchanged.
  actions: ({ edit, remove }) => [{ ...edit, refuse: ({ IsCalculation }) => IsCalculation && '自动计算的数据，暂不允许修改！' }, remove]
})
