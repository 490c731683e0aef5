import { computed, type Ref } from 'vue'
import { ratioOf } from '@/entities/contract'
import { roundToCents } from '@/entities/numbers'
import type { FormValues } from '@/forms/formList/fields'

/**
 * The amount applied for and its ratio to a whole: whichever is typed, the other follows. They are among the values of a form, whose
 * draft keeps them.
 */
export function useAmount(values: Ref<FormValues>, whole: () => number) {
  const numberIn = (code: string) =>
    computed({
      get: () => Number(values.value[code] ?? 0),
      set: value => {
        values.value[code] = value
      }
    })
  const amount = numberIn('PaymentMoney')
  const ratio = numberIn('PaymentProportion')
  function setAmount(value: number) {
    amount.value = roundToCents(value)
    ratio.value = ratioOf(amount.value, whole())
  }
  function setRatio(value: number) {
    ratio.value = value
    amount.value = roundToCents((value * whole()) / 100)
  }
  return { amount, ratio, setAmount, setRatio }
}
