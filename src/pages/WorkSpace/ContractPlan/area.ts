/*
 * Defines the contract plans of a project as one record area: the requests, the shared list, the
 * tabbed list, the form and the detail blocks all hang on the single object passed to
 * `defineRecordArea`. Form values go through `complete` on their way to being saved. A saved plan
 * can then be turned into a tender by `putOut`, which is offered both among the actions and as the
 * next step.
 */
import { addContractPlan, deleteContractPlan, getProjectContractPlan, setContractPlan } from '@/api/ContractPlan'
import { crud } from '@/api/crud'
import { contractKinds, contractPlan, planState, stateOf } from '@/entities/contractPlan'
import { defineRecordArea } from '@/shapes/area/area'
import { amount, line } from '@/shapes/area/fields'
import { addedBy } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { kindTabs } from '../parts/kindTabs'
import { putOut } from './parts/putOut'

export const contractPlans = defineRecordArea(contractPlan, {
  name: '合约规划',
  api: crud(getProjectContractPlan, addContractPlan, setContractPlan, deleteContractPlan),
  sharedList: defineSharedList('projectManagement', 'SET_CONTRACTPLANLIST', 'ContractPlanList'),
  pages: { folder: '/pages/WorkSpace/ContractPlan', form: 'addContractPlan' },
  list: {
    title: '合约规划',
    tabs: kindTabs,
    card: [
      {
        subject: 'Name',
        state: [stateOf, planState],
        who: addedBy,
        cells: [
          ['目标成本(元)', 'TargetCost'],
          ['合约规划编号', 'NO']
        ]
      }
    ]
  },
  form: () => [
    { code: 'NO', label: '合约规划编号', placeholder: '请输入' },
    { code: 'Name', label: '合约规划名称', placeholder: '请输入' },
    line('ContractRange', '合约范围'),
    { code: 'ContractType', label: '合同类型', el: 'select', list: [...contractKinds], placeholder: '请输入', required: false },
    { ...amount('TargetCost', '目标成本(元)'), placeholder: '请输入金额' }
  ],
  // A new plan gets `ProjectState` '0'. An edit leaves the key out, because spreading `false` adds
  // nothing, so whatever state the values already hold isn't reset.
  complete: (values, { editing }) => ({
    ...values,
    checked: true,
    ...(!editing && { ProjectState: '0' })
  }),
  button: '确定',
  back: { edited: 2 },
  removed: '删除成功！',
  blocks: [
    { subject: 'Name', state: [stateOf, planState], figures: [['目标成本(元)', 'TargetCost']] },
    {
      rows: [
        ['合约规划编号', 'NO'],
        ['合约范围', 'ContractRange'],
        ['合约类型', 'ContractType']
      ]
    }
  ],
  actions: ({ edit, remove }) => [edit, putOut, remove],
  next: () => [putOut]
})
