import { getSampleList, setSample } from '@/api/sampling'
import { emitChange } from '@/common/changes'
import { acceptAll, createEdit } from '@/entities/edit'
import { parseList } from '@/entities/json'
import { type Sample, sample } from '@/entities/sample'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import { showMessage } from '@/runtime/dialogs'
import type { Action } from '@/shapes/area/area'
import { date, pickPeople } from '@/shapes/area/fields'
import { guid, where } from '@/utils/where'

/**
 * Returns lines as options. Their codes are the texts, not the positions: another user may add lines before the phone restores the dialog.
 * The codes of lines that read alike differ in their line breaks.
 */
const optionsOf = (lines: readonly string[]) =>
  lines.map((valueName, i) => ({
    valueCode: valueName + '\n'.repeat(lines.slice(0, i).filter(line => line === valueName).length),
    valueName
  }))

/** Notes who sent a sample for testing, and which lines of its record went with it. */
export const sendSample: Action<Sample> = {
  text: '送检取样',
  duringApproval: true,
  async run(record, { project: ProjectInfo_ID }) {
    const saveEdit = createEdit({
      entity: sample,
      opened: record,
      async newest() {
        const [stored] = await getSampleList({ ProjectInfo_ID, where: where`ID=${guid(record.ID)}` }, { quiet: true })
        return stored && sample.read(stored)
      },
      send: (sent, { ID }) => setSample({ ...sent, ProjectInfo_ID, ID, checked: true })
    })
    const { SamplingRecord, InspectionRecord, SendSamplePerson, SendSampleWitness, SendSampleDate } = record
    const list = optionsOf(SamplingRecord)
    await openFormDialog({
      title: '送检',
      values: { SendSamplePerson, SendSampleWitness, SendSampleDate, InspectionRecord: optionsOf(InspectionRecord) },
      fields: [
        pickPeople('SendSamplePerson', '送样人', '送样人员'),
        pickPeople('SendSampleWitness', '送样见证人', '送样见证人员'),
        { code: 'InspectionRecord', label: '见证送检记录', el: 'selectMultiple', title: '送检记录', list, required: false },
        date('SendSampleDate', '送样日期')
      ],
      async save(values) {
        const lines = parseList<(typeof list)[number]>(values.InspectionRecord).map(({ valueName }) => valueName)
        await saveEdit(sample.fromForm({ ...values, InspectionRecord: lines }), acceptAll)
        emitChange({ kind: 'stale', id: record.ID })
        showMessage({ text: '送检成功' })
      }
    })
  }
}
