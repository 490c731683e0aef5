import type { Ref } from 'vue'
import { useFormContext } from '@/forms/formList/context'
import { chosenIn, inShape } from '../picked'

/** Removes an entry from a field's list, and emits the remaining ones. */
export function useRemoval(value: Ref<unknown>) {
  const form = useFormContext()
  return (code: string | undefined, _: object, place: number): void => {
    const left = chosenIn(value.value).filter((_, i) => i !== place)
    value.value = inShape(value.value, left)
    form.emit('del', left, code)
  }
}
