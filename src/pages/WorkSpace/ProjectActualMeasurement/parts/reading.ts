import { computed, type Ref, ref } from 'vue'
import { type CheckItem, deviationOf, measuredOf, passes } from '@/entities/measurement'
import { toNumber } from '@/entities/numbers'

/** A measured value and its deviation from the design value: whichever is typed, the other follows. */
export function useReading(item: Ref<CheckItem | undefined>) {
  const design = computed(() => item.value?.StandardValue || undefined)
  /** The field that `typed` belongs to. */
  const field = ref<'Value' | 'Deviation'>('Value')
  const typed = ref('')
  const number = computed(() => toNumber(typed.value) ?? Number.NaN)
  const deviation = computed(() => (field.value === 'Value' ? deviationOf(number.value, design.value ?? 0) : number.value))
  const texts = computed(() => {
    const shown = (value: number) => (Number.isNaN(value) ? '' : String(value))
    return field.value === 'Value'
      ? { Value: typed.value, Deviation: shown(deviation.value) }
      : { Value: shown(measuredOf(number.value, design.value ?? 0)), Deviation: typed.value }
  })
  const isPassed = computed(() => item.value && passes(deviation.value, item.value))
  return { design, field, typed, number, deviation, texts, isPassed }
}
