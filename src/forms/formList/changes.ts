import { type Ref, watch } from 'vue'
import type { Fields } from '@/entities/codec'
import { useUnsaved } from '@/runtime/unsaved'
import { isEmpty } from './check'
import { useDraft } from './drafts'
import type { FormValues } from './fields'

/** An empty list and an untouched field are equal. */
const textOf = (values: FormValues) => JSON.stringify(Object.fromEntries(Object.entries(values).filter(([, value]) => !isEmpty(value))))

/** Reports a form's unsaved changes to its page, and keeps them as a draft. Pending uploads (`isBusy`) count as changes. */
export function useChanges(values: Ref<FormValues>, isBusy: () => boolean, firstCode: () => string | undefined, codecs: () => Fields) {
  const changes = useUnsaved(
    () => textOf(values.value),
    isBusy,
    () => dropDraft()
  )
  // The form shows another record now.
  watch(values, changes.forget)
  const dropDraft = useDraft(values, changes, firstCode, codecs)
  return changes
}
