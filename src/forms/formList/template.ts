/** Completes a page's list of fields with defaults, and groups them into cards. */
import type { FieldKind, FieldOf, FormField, FormValues } from './fields'
import { fewChoices } from './fields/chosen'
import FewChoicesField from './fields/FewChoicesField.vue'
import type { Kind } from './kind'
import { kinds } from './registry'

const fewKind: Kind = { component: FewChoicesField, example: (field: FormField) => fewChoices(field)?.[0]?.label }
export const kindOf = (field: FormField): Kind | undefined => (fewChoices(field) ? fewKind : kinds[field.el ?? 'input'])

function hint(field: FormField): string {
  // A read-only field has no hint, but a note keeps its text.
  if (field.disabled && field.el !== 'span') return ''
  const { typed, opens } = kindOf(field) ?? {}
  const verb = typed ? '请输入' : opens && '请选择'
  // Fields can share their settings even if some are typed and others chosen.
  if (opens && !typed && field.placeholder === '请输入') return '请选择'
  return field.placeholder ?? (verb ? verb + (field.label ?? '') : '')
}

/** Returns the description of a field as its control receives it. */
export function complete(field: FormField): FieldOf<FieldKind> {
  const title = field.title ?? `选择${field.label?.replace(/^请?选择/, '') ?? ''}`
  return { ...field, el: field.el ?? 'input', placeholder: hint(field), title } as FieldOf<FieldKind>
}

/** Adds initial values for fields that the record doesn't have yet. */
export function fill(values: FormValues, fields: readonly FormField[]): void {
  for (const field of fields) {
    if (!field.code || field.code in values) continue
    values[field.code] = kindOf(field)?.list ? [] : ''
    if (field.el === 'update') values[`${field.code}_list`] = []
  }
}

/** Replaces empty switches and lists with the values that the server expects. */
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

/** Returns the fields of one group. Keys are derived from the codes, so a field keeps its state when other fields appear or disappear. */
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
