import { type Ref, ref } from 'vue'
import { createGoBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import { ApiError, createSubmission } from '@/utils/request'
import { useLeaveQuestion } from './changes'
import type { FormValues } from './fields'

type SubmittedForm = Readonly<Ref<{ checkForm(): Promise<FormValues | false> } | null>>

/** By form, since one may have several buttons. */
const submissions = new WeakMap<SubmittedForm, ReturnType<typeof createSubmission>>()

/**
 * Saves what a form holds, once at a time, and goes back when the server has it. Who leaves with changes is asked first.
 * `send` answers what to tell the user, or nothing when it has sent nothing. After a failure, which the request layer has told, the form still holds everything.
 * `pages` tells how many pages are left; 0 stays. `sending` is said meanwhile.
 */
export function useFormSubmit(
  form: SubmittedForm,
  send: (values: FormValues) => Promise<string | undefined>,
  pages = 1,
  sending = '提交中...'
) {
  const saving = ref(false)
  const { saved } = useLeaveQuestion()
  const submit = submissions.get(form) ?? createSubmission()
  submissions.set(form, submit)
  async function save() {
    if (saving.value) return
    saving.value = true
    const leave = createGoBack()
    try {
      const values = await form.value?.checkForm()
      if (!values) return
      $tip.loading(sending)
      const done = await submit(async () => (await send(values)) ?? false)
      $tip.loaded()
      if (!done) return
      saved()
      await $tip.success(done)
      if (pages) leave(pages)
    } catch (error) {
      if (error instanceof ApiError) return
      console.error(error)
      $tip.error('提交失败，请重试')
    } finally {
      $tip.loaded()
      saving.value = false
    }
  }
  return { saving, save }
}
