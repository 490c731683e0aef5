/** The cost items of a project, by stage. */
import { roundToCents } from '@/entities/numbers'
import { stageCost } from '@/entities/stageCost'
import { area, plainAreas } from '../../area'
import { throwHttpError } from '../../httpError'
import { type Row, table } from '../../rows'
import { select } from '../../select'

interface Item extends Row {
  ProjectStageCost_ID?: string
  IsCalculation?: boolean
  WorkAmount?: number
  Price?: number
  ModelVolume?: number
}

const stages = table('StageCost')
const items = table<Item>(stageCost.name)

/**
 * Without a volume there is no sum, but a missing price counts as 0: a volume of 3 then gives 0.
 */
const product = (volume?: number, price = 0) => (volume === undefined ? undefined : roundToCents(volume * price))

export default [
  ...plainAreas(stages.entity, { readOnly: true }),
  area(items, {
    fields: stageCost.fields,
    computed: {
      // Both sums are worked out from the stored fields when items are shown, so a changed price
      // needs no second update.
      SumPrice: ({ WorkAmount, Price }) => product(WorkAmount, Price),
      ModelSumPrice: ({ ModelVolume, Price }) => product(ModelVolume, Price)
    },
    // The stage must exist in the same project. Calculated items can't be edited, and a saved item
    // is always marked as not calculated, whatever the form sends.
    beforeSave({ ProjectStageCost_ID }, { scope }, old) {
      if (!stages.find(ProjectStageCost_ID, scope)) throwHttpError('该成本阶段不存在或已被删除')
      if (old?.IsCalculation) throwHttpError('自动计算的数据，暂不允许修改！')
      return { IsCalculation: false }
    },
    actions: {
      'GET {stage}': call => {
        const own = items.all(call.scope).filter(({ ProjectStageCost_ID }) => ProjectStageCost_ID === call.stage)
        // Asks for the newest items first and prepares each selected row with shown, which adds
        // the sums.
        return select(own, call, undefined, 'CreatedTime desc').shown.map(call.shown)
      },
      'POST {stage}': ({ create }) => create(),
      'PUT {stage}/{ID}': ({ record, change }) => change(record),
      'DELETE {stage}/{ID}': ({ record }) => {
        // Removes the row but still answers with the record that was loaded for the request.
        items.remove(record.ID)
        return record
      }
    }
  })
]
