import type { Ref } from 'vue'
import { useFormContext } from '@/forms/formList/context'
import { chosenIn, inShape } from '../picked'

/** Takes one entry out of a field's list, and lets the page know what is left. */
export function useRemoval(value: Ref<unknown>) {
  const form = useFormContext()
  return (code: string | undefined, _: object, place: number): void => {
    const left = chosenIn(value.value).filter((_, i) => i !== place)
    value.value = inShape(value.value, left)
    form.emit('del', left, code)
  }
}
