import type { Ref } from 'vue'
import { useForm } from '@/components/formList/context'
import { parseList } from '@/entities/json'

/** Takes one entry out of a field's list, and lets the page know what is left. */
export function useRemoval(value: Ref<unknown>) {
  const form = useForm()
  return (code: string | undefined, _: object, place: number): void => {
    const left = parseList(value.value).filter((_, i) => i !== place)
    value.value = left
    form.emit('del', left, code)
  }
}
