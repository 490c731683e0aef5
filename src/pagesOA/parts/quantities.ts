import { GetCostProjectQuantityWorkTask } from '@/api/CostPro'
import { fixed } from '@/entities/codecs'
import { tasks } from './tasks'

export const quantities = tasks({
  title: '算量中心',
  load: GetCostProjectQuantityWorkTask,
  detail: '/pagesOA/WorkSpace/QuantityCenter/QuantityCenterDetail',
  total: ['完成量汇总', 'WorkAmount', fixed()],
  facts: [['完成量', 'WorkAmount', fixed()]]
})
