import { type Ref, ref } from 'vue'
import { createGoBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import { showSuccess } from '@/runtime/dialogs'
import { usePage } from '@/runtime/page'
import { markSaved } from '@/runtime/unsaved'
import { ApiError, type Submission } from '@/utils/request'
import { useSubmission } from './drafts'
import type { FormValues } from './fields'

/** Checks a form together with the values that others have changed meanwhile. See `Review` in entities/edit.ts. */
export type Accept = (theirs: FormValues, restored: readonly string[]) => Promise<boolean>

interface CheckedForm {
  checkForm(): Promise<FormValues | false>
  accept?: Accept
}
type SubmittedForm = Readonly<Ref<CheckedForm | null>>

/** Reports an error that has prevented saving. The request layer has already shown why a request has failed. */
export function reportSaveError(error: unknown): void {
  if (error instanceof ApiError) return
  console.error(error)
  $tip.error('提交失败，请重试')
}

/** The form stays for this time after it was saved, so that a double tap on its button doesn't reach the page below. In milliseconds. */
const doubleTap = 500

/** By form, since one may have several buttons. */
const submissions = new WeakMap<SubmittedForm, Submission>()

/**
 * Returns the function that checks a form, submits it once at a time, and then goes back by `pages`; 0 stays.
 * `send` resolves to the success message, or to nothing if it has sent nothing. It passes `accept` on to the merge of an edit. After a
 * failure, which the request layer has reported, the form keeps its values. `sending` is the text of the loading mask.
 */
export function useFormSubmit(
  form: SubmittedForm,
  send: (values: FormValues, accept: Accept) => Promise<string | undefined>,
  pages = 1,
  sending = '提交中...'
) {
  const saving = ref(false)
  const page = usePage()
  const submit = submissions.get(form) ?? useSubmission()
  submissions.set(form, submit)
  async function save() {
    if (saving.value) return
    saving.value = true
    const leave = createGoBack()
    try {
      const checked = form.value
      const values = await checked?.checkForm()
      if (!values) return
      const accept: Accept = async (theirs, restored) => (await checked?.accept?.(theirs, restored)) ?? true
      $tip.loading(sending)
      const done = await submit(async () => (await send(values, accept)) ?? false)
      $tip.loaded()
      if (!done) return
      markSaved(page)
      showSuccess(done)
      await new Promise(resolve => setTimeout(resolve, doubleTap))
      if (pages) leave(pages)
    } catch (error) {
      reportSaveError(error)
    } finally {
      $tip.loaded()
      saving.value = false
    }
  }
  return { saving, save }
}
