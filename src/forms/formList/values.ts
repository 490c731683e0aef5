import { type Ref, reactive, shallowRef, watch, watchEffect } from 'vue'
import type { FormField, FormValues } from './fields'
import { calculate } from './formulas'
import { fill } from './template'

/** The record that a form shares with its page: each sees the other's changes at once. It also contains the results of formulas. */
export function useValues(given: () => object | null | undefined, fields: Ref<readonly FormField[]>): Ref<FormValues> {
  const values = shallowRef<FormValues>({})
  watch(
    given,
    record => {
      values.value = reactive((record ?? {}) as FormValues)
    },
    { immediate: true }
  )
  watch(fields, () => fill(values.value, fields.value), { immediate: true })
  watchEffect(() => {
    Object.assign(values.value, calculate(fields.value, values.value))
  })
  return values
}
