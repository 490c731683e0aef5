import { nextTick, provide, type Ref } from 'vue'
import { useOpenOverlay } from '@/runtime/page'
import { mayLeave } from '@/runtime/unsaved'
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
  // If the user closes the dialog while it saves, the result is still reported.
  let saved: Promise<boolean> | undefined
  let isSaving = false
  const submit = useSubmission(name)
  function mayClose(action?: string): boolean | Promise<boolean> {
    if (action !== 'confirm') return keepsValues || isSaving || mayLeave(form.value)
    isSaving = true
    saved = submit(save).finally(() => {
      isSaving = false
    })
    return saved
  }
  const open = useOpenOverlay(async () => {
    answer((await saved) ?? false)
    await nextTick()
    reloadOutdated()
  }, mayClose)
  return { open, mayClose }
}
