import { ref } from 'vue'
import { roundToCents } from '@/entities/numbers'
import { ratioOf } from './application'

/** An amount and its ratio to a whole: whichever is typed, the other follows. */
export function useAmount(whole: () => number) {
  const amount = ref(0)
  const ratio = ref(0)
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
