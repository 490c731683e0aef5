import { type Ref, watch } from 'vue'
import { codec, type Fields, plain, same } from '@/entities/codec'
import { isSame } from '@/entities/merge'
import { useUnsaved } from '@/runtime/unsaved'
import { isEmpty } from './check'
import { useDraft } from './drafts'
import type { FormField, FormValues } from './fields'

/** An empty list and an untouched field are equal. */
const textOf = (values: FormValues) => JSON.stringify(Object.fromEntries(Object.entries(values).filter(([, value]) => !isEmpty(value))))

/** Fields whose value is a list, but with one entry at most. That is the default only for departments. */
const isSingle = (field: FormField) =>
  field.el === 'orz_depart_one' ? field.type !== 'checkbox' : 'type' in field && field.type === 'radio'

const anyValue = codec('any', same, same, plain)

/** Returns the codecs by which the values of a form are merged. Those of its record, if there is one, don't know how many entries a field takes. */
export function codecsOf(fields: readonly FormField[], ofRecord: Fields = {}): Fields {
  const singles = fields.filter(isSingle).map(({ code = '' }) => [code, { ...(ofRecord[code] ?? anyValue), isSingle: true }])
  return { ...ofRecord, ...Object.fromEntries(singles) }
}

/**
 * Whether a record would have the same values. Fields return some of them in another format than the record has, such as a list as JSON text,
 * or a row with further empty fields.
 */
function isSameRecord(fields: Fields, before: FormValues, now: FormValues): boolean {
  const isSameField = (code: string) =>
    isSame(before[code], now[code]) ||
    (fields[code] !== undefined && isSame(fields[code].read(before[code], before), fields[code].read(now[code], now)))
  return Object.keys({ ...before, ...now }).every(isSameField)
}

/**
 * Reports a form's unsaved changes to its page, and keeps them as a draft. Pending uploads (`isBusy`) count as changes. `codecs` returns
 * those of its fields.
 */
export function useChanges(values: Ref<FormValues>, isBusy: () => boolean, firstCode: () => string | undefined, codecs: () => Fields) {
  const changes = useUnsaved(
    () => textOf(values.value),
    isBusy,
    () => dropDraft(),
    (before, now) => isSameRecord(codecs(), JSON.parse(before), JSON.parse(now))
  )
  // The form shows another record now.
  watch(values, changes.forget)
  const dropDraft = useDraft(values, changes, firstCode, codecs)
  return changes
}
