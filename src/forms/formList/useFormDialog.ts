import { nextTick, provide, type Ref } from 'vue'
import { useOpenOverlay } from '@/runtime/page'
import { mayLeave, showSending } from '@/runtime/unsaved'
import { reloadOutdated } from '@/utils/request'
import { formNameKey, useSubmission } from './drafts'

interface FormDialogOptions {
  /** Identifies the dialog on its page, including its subject. */
  name: string
  /** Resolves to false if the dialog must stay open. */
  save(): Promise<boolean>
  /** Called once the dialog is closed. */
  answer(isSaved: boolean): void
  /** The caller keeps the values, so the dialog closes without asking about unsaved changes. */
  keepsValues?: boolean
}

/** Opens a dialog with a form while its component lives. Returns its `v-model:show` and `before-close`. */
export function useFormDialog(form: Readonly<Ref<{ changed(): boolean } | null>>, { name, save, answer, keepsValues }: FormDialogOptions) {
  provide(formNameKey, () => name)
  let isSaved = false
  let isSaving = false
  const submit = useSubmission(name)
  async function mayClose(action?: string): Promise<boolean> {
    if (isSaving) {
      showSending()
      return false
    }
    if (action !== 'confirm') return keepsValues || mayLeave(form.value)
    isSaving = true
    try {
      isSaved = await submit(save)
      return isSaved
    } finally {
      isSaving = false
    }
  }
  const open = useOpenOverlay(async () => {
    answer(isSaved)
    await nextTick()
    reloadOutdated()
  }, mayClose)
  return { open, mayClose }
}
