/** The form fields of an issue, and the conversion of their values to an issue. */
import type { NamedRecord } from '@/api/endpoint'
import { type Issue, issue } from '@/entities/issue'
import type { FieldOf, FormField, FormValues } from '@/forms/formList/fields'
import type { ValueOption } from '@/forms/pickers/options'
import { attachments, paragraph } from '@/shapes/area/fields'

const hazardField = (hazards: NamedRecord[]): FieldOf<'selectMultiple', 'HazardSource'> => ({
  code: 'HazardSource',
  label: '关联危险源',
  el: 'selectMultiple',
  type: 'radio',
  title: '选择问题专业',
  placeholder: '请选择',
  required: false,
  list: hazards.map(({ ID, Name }) => ({ valueCode: ID, valueName: Name }))
})

/** If the menu entry is for one type of issue, the user can't select another one. */
export const fieldsOf = (types: string[], hazards: NamedRecord[], type: unknown): FormField<keyof Issue | 'HazardSource'>[] => [
  { code: 'Title', label: '问题名称', placeholder: '请输入标题，限20字', maxlength: 20 },
  { code: 'SubProject', label: '分项工程', placeholder: '请输入分项工程，限20字', maxlength: 20, required: false },
  types.length === 1
    ? { code: 'QSType', label: '类型', el: 'span' }
    : { code: 'QSType', label: '类型', el: 'selectPop', typeList: [{ text: '质量' }, { text: '安全' }] },
  ...(types.length > 1 && type === '安全' ? [hazardField(hazards)] : []),
  paragraph('Description', '描述'),
  attachments
]

export function valuesOf({ Title, SubProject, QSType, Description, AnnexFile, ProjectHazardSource }: Issue): FormValues {
  const HazardSource = ProjectHazardSource ? [{ valueCode: ProjectHazardSource.ID, valueName: ProjectHazardSource.Name }] : []
  return { Title, SubProject, QSType, Description, AnnexFile: [...AnnexFile], HazardSource }
}

export function issueOf({ HazardSource, ...own }: FormValues): Partial<Issue> {
  // The user may have chosen one before changing the type.
  const [hazard] = own.QSType === '安全' ? ((HazardSource || []) as ValueOption[]) : []
  return { ...issue.fromForm(own), ProjectHazardSource_ID: hazard?.valueCode ?? '' }
}
