import type { Ref } from 'vue'
import { parseList } from '@/entities/json'
import { useForm } from '@/forms/formList/context'

/** Takes one entry out of a field's list, and lets the page know what is left. */
export function useRemoval(value: Ref<unknown>) {
  const form = useForm()
  return (code: string | undefined, _: object, place: number): void => {
    const left = parseList(value.value).filter((_, i) => i !== place)
    value.value = left
    form.emit('del', left, code)
  }
}
