import { setSample } from '@/api/sampling'
import { emitChange } from '@/common/changes'
import { parseList } from '@/entities/json'
import { type Sample, sample } from '@/entities/sample'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import { showMessage } from '@/runtime/dialogs'
import type { Action } from '@/shapes/area/area'
import { day, people } from '@/shapes/area/fields'

/** Notes who sent a sample for testing, and which lines of its record went with it. */
export const sendSample: Action<Sample> = {
  text: '送检取样',
  async run(record) {
    const { SamplingRecord, InspectionRecord, SendSamplePerson, SendSampleWitness, SendSampleDate } = record
    // Two lines may read alike.
    const list = SamplingRecord.map((valueName, index) => ({ valueCode: String(index), valueName }))
    const chosen = InspectionRecord.flatMap(text => list.find(({ valueName }) => valueName === text) ?? [])

    await openFormDialog({
      title: '送检',
      values: { SendSamplePerson, SendSampleWitness, SendSampleDate, InspectionRecord: chosen },
      fields: [
        people('SendSamplePerson', '送样人', '送样人员'),
        people('SendSampleWitness', '送样见证人', '送样见证人员'),
        { code: 'InspectionRecord', label: '见证送检记录', el: 'selectMultiple', title: '送检记录', list, required: false },
        day('SendSampleDate', '送样日期')
      ],
      async save(values) {
        const lines = parseList<(typeof list)[number]>(values.InspectionRecord).map(({ valueName }) => valueName)
        const sent = sample.write({ ...record, ...sample.fromForm({ ...values, InspectionRecord: lines }) })
        await setSample({ ...sent, ProjectInfo_ID: record.ProjectInfo_ID, ID: record.ID, checked: true })
        emitChange({ kind: 'stale', id: record.ID })
        showMessage({ text: '送检成功' })
      }
    })
  }
}
