/** Short forms of common form fields. All are optional, except `pickOne`. */
import type { AnyField, FieldKind, FieldOf, TextField } from '@/forms/formList/fields'
import type { MemberSettings, MemberSource } from '@/forms/pickers/members'

type MakeText = <Code extends string>(code: Code, label: string) => TextField<Code>
type Make<K extends FieldKind> = <Code extends string>(code: Code, label: string) => FieldOf<K, Code>

export const line: MakeText = (code, label) => ({ code, label, placeholder: '请输入', required: false })
export const phone: MakeText = (code, label) => ({ code, label, type: 'tel', placeholder: '请输入', required: false })
export const amount: MakeText = (code, label) => ({ code, label, type: 'amount', required: false })
export const quantity: MakeText = (code, label) => ({ code, label, type: 'quantity', required: false })
export const paragraph: Make<'textArea'> = (code, label) => ({ code, label, el: 'textArea', placeholder: '请输入', required: false })
/** For a field with the codec `markup`. */
export const richParagraph: Make<'textArea'> = (code, label) => ({
  code,
  label,
  el: 'textArea',
  rich: true,
  placeholder: '请输入',
  required: false
})
export const date: Make<'date'> = (code, label) => ({ code, label, el: 'date', required: false })
export const moment: Make<'date'> = (code, label) => ({ code, label, el: 'date', timeType: 'datetime', required: false })

/** Several members or units of a project, or names that the user types. `what` replaces the label in the placeholder. */
const pickSeveral =
  (apiType: MemberSource) =>
  <Code extends string>(code: Code, label: string, what = label): FieldOf<'OrzMemberList', Code> => ({
    code,
    label,
    el: 'OrzMemberList',
    apiType,
    title: `选择${what}`,
    placeholder: `可选择，输入${what}`,
    EnableSelect: true,
    required: false
  })
export const pickPeople = pickSeveral('ProSysUser')
export const pickUnits = pickSeveral('Department')

/** One person, unit or record. The entity's codec decides how it is stored. */
export const pickOne = <Code extends string>(
  code: Code,
  label: string,
  apiType: MemberSource,
  more: Pick<MemberSettings, 'project' | 'except'> & Pick<AnyField, 'required' | 'disabled'> = {}
): FieldOf<'OrzMemberList', Code> => ({
  code,
  label,
  el: 'OrzMemberList',
  apiType,
  type: 'radio',
  title: label,
  placeholder: `请选择${label}`,
  ...more
})

export const attachments: FieldOf<'uploadFile', 'AnnexFile'> = { code: 'AnnexFile', label: '附件', el: 'uploadFile', required: false }
