/*
 * Configures the shared tasks factory for the compilation work of cost projects, with the detail
 * and form pages in one folder. EstimatedCost is passed twice under the same label, as the total
 * and as the first of the facts.
 */
import { GetCostProjectWorkTask } from '@/api/CostPro'
import { fixed, money } from '@/entities/codecs'
import { tasks } from './tasks'

const folder = '/pagesOA/WorkSpace/ProjectPreparation/Establishment'

export const compilation = tasks({
  title: '项目编制',
  load: GetCostProjectWorkTask,
  detail: `${folder}/EstablishmentDetail`,
  sheets: `${folder}/FormFiles`,
  total: ['预估/送审造价(元)', 'EstimatedCost', money()],
  amounts: [
    ['预估钢筋(吨)', 'EstimatedSteelCount', fixed()],
    ['预估面积(㎡)', 'EstimatedArea', fixed()],
    ['造价(元)', 'Cost', money()],
    ['钢筋(吨)', 'SteelCount', fixed()]
  ],
  facts: [
    ['预估/送审造价(元)', 'EstimatedCost', money()],
    ['合同价', 'ContractPrice', money()],
    ['核减率(%)', 'NuclearReductionRate', fixed()]
  ]
})
