/** Reads a page's list of fields: what it leaves out, and which cards the form has. */
import type { FieldKind, FieldOf, FormField, FormValues } from './fields'
import { fewChoices } from './fields/chosen'
import FewChoicesField from './fields/FewChoicesField.vue'
import type { Kind } from './kind'
import { kinds } from './registry'

const fewKind: Kind = { component: FewChoicesField, gives: (field: FormField) => fewChoices(field)?.[0]?.label }
export const kindOf = (field: FormField): Kind | undefined => (fewChoices(field) ? fewKind : kinds[field.el ?? 'input'])

function hint(field: FormField): string {
  // A note says the same to whoever only reads.
  if (field.disabled && field.el !== 'span') return ''
  const { typed, opens } = kindOf(field) ?? {}
  const verb = typed ? '请输入' : opens && '请选择'
  // Groups of fields share their settings, and not all of them are typed.
  if (opens && !typed && field.placeholder === '请输入') return '请选择'
  return field.placeholder ?? (verb ? verb + (field.label ?? '') : '')
}

/** The descriptor as its control receives it. */
export function complete(field: FormField): FieldOf<FieldKind> {
  const title = field.title ?? `选择${field.label?.replace(/^请?选择/, '') ?? ''}`
  return { ...field, el: field.el ?? 'input', placeholder: hint(field), title } as FieldOf<FieldKind>
}

/** Gives every field that the record doesn't know yet its first value. */
export function fill(values: FormValues, fields: readonly FormField[]): void {
  for (const field of fields) {
    if (!field.code || field.code in values) continue
    values[field.code] = kindOf(field)?.list ? [] : ''
    if (field.el === 'update') values[`${field.code}_list`] = []
  }
}

/** Untouched switches and lists without rows, as the server takes them. */
export function normalise(values: FormValues, fields: readonly FormField[]): void {
  for (const field of fields) {
    if (!field.code) continue
    const value = values[field.code]
    const nothing = value === '' || value === undefined || value === null
    if (field.el === 's' && nothing) values[field.code] = false
    if (kindOf(field)?.list && (nothing || (Array.isArray(value) && !value.length))) values[field.code] = '[]'
  }
}

export interface Row {
  key: string
  field: FormField
}

/** The fields of one group. Their keys follow the codes, so that a field keeps its state when others come and go around it. */
export function rowsOf(fields: readonly FormField[], group: string | undefined): Row[] {
  const count = new Map<string, number>()
  return fields
    .filter(field => group === 'default' || (field.GroupName ?? '') === (group ?? ''))
    .map(field => {
      const name = field.code ?? field.label ?? ''
      const nth = count.get(name) ?? 0
      count.set(name, nth + 1)
      return { key: `${name} ${nth}`, field }
    })
}
