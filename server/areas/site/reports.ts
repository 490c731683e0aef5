/** Reports, forms and finished documents. */
import { parseList } from '@/entities/json'
import { area, plainAreas } from '../../area'
import { person } from '../../people'
import { type Row, table } from '../../rows'

interface Form extends Row {
  Recipients?: { UserID: string }[]
  IsRead?: boolean
  HasRelationComponent?: boolean
}
const forms = table<Form>('ProjectForm')

export default [
  area(forms, {
    approval: { as: ['ProjectForms'] },
    beforeSave: ({ Recipients }, _, old) => ({
      Recipients: parseList<{ UserID: string }>(Recipients).map(({ UserID }) => ({ UserID, UserName: person(UserID).UserName })),
      IsRead: old?.IsRead ?? false,
      HasRelationComponent: old?.HasRelationComponent ?? false
    }),
    actions: {
      /** Alone it names its recipients otherwise than in a list. */
      'GET {ID}'({ record, shown }) {
        const { Recipients: Recipient, ...form } = shown(record)
        return { ...form, Recipient }
      },
      'PUT {ID}/IsRead': ({ record, shown }) => shown(forms.update(record.ID, { IsRead: true }))
    }
  }),
  ...plainAreas('ProjectReportFile', { approval: { as: ['ProjectReportFiles'] } }),
  ...plainAreas('ProjectMonthly'),
  ...plainAreas('FormTemplate', { readOnly: true })
]
