/** Tasks of a cost-consulting project: who works on them, the sheets filled in for them, and their value. */
import { area, service } from '../../area'
import { type Row, table } from '../../rows'
import { select } from '../../select'

interface OfTask extends Row {
  CostProjectWorkTask_ID: string
}
interface Performance extends OfTask {
  /** 预估 or 实际. */
  category: string
}

const forms = table<OfTask>('CostProjectWorkTaskForm')
const performances = table<Performance>('CostProjectWorkTaskPerformance')
const qualities = table('CostProjectQuality')

export default [
  service('CostProjectWorkTask', {
    'GET {task}/GetFormFiles': ({ scope, task }) => forms.all(scope).filter(({ CostProjectWorkTask_ID }) => CostProjectWorkTask_ID === task)
  }),
  area(performances, {
    readOnly: true,
    actions: {
      /** Each row has the ID of its task. */
      'GET NewGet': call => {
        const rows = performances.all(call.scope).filter(({ category }) => category === call.query('category'))
        const { matching, shown } = select(rows, call)
        return { data: shown.map(row => ({ ...row, ID: row.CostProjectWorkTask_ID })), count: matching.length }
      }
    }
  }),
  service('CostProjectQuality', {
    'GET GetFirstData': ({ scope }) => {
      const [CostProjectQuality] = qualities.all(scope)
      return CostProjectQuality && { CostProjectQuality }
    }
  })
]
