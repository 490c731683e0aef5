import type { glyphs } from '@/glyphs'
import { openDialog } from '@/runtime/present'
import FormDialog from './FormDialog.vue'
import type { FormField, FormValues } from './fields'
import type { Accept } from './saving'

export interface FormQuestion<Code extends string = string> {
  title: string
  /** Distinguishes dialogs of a page that have the same title, so that none of them begins with the input of another. */
  subject?: string
  /** An explanation above the fields. */
  text?: string
  /** An icon above the title, in the colours of a status. */
  sign?: { icon: keyof typeof glyphs; status: `s${number}` }
  /** Highlights an action that can't be undone. */
  danger?: boolean
  /** Makes the button green, like the one that approves a record. */
  approves?: boolean
  /**
   * The user decides about a record as the page shows it. If another user has changed it since, the dialog closes, and the page loads it
   * again. The next dialog with this title begins with what the user has entered.
   */
  decides?: boolean
  confirmText?: string
  cancelText?: string
  /** False hides the cancel button. */
  cancel?: boolean
  /** The enter key in a text field confirms the dialog, as users of a desktop expect. */
  confirmsByKey?: boolean
  /** As a CSS length. Phones have a fixed width. */
  width?: string
  /** A function is called again with each change of the values. */
  fields?: readonly FormField<Code>[] | ((values: FormValues) => readonly FormField<Code>[])
  /** Functions that update other values when the value of a field changes. `before` is its old value. */
  follow?: { [C in NoInfer<Code>]?: (values: FormValues, before: unknown) => void }
  /** The initial values. They keep the user's input when the dialog is closed. */
  values?: FormValues
  /**
   * Called with validated values, once at a time. The dialog stays open if it rejects or returns false. An edit passes `accept` on to its
   * merge.
   */
  save?(values: Record<NoInfer<Code>, unknown>, accept: Accept): unknown
}

/** Opens a dialog with form fields, or a confirm dialog without fields. Resolves to `true` after `save` has succeeded. */
export const openFormDialog = async <const Code extends string>(question: FormQuestion<Code>): Promise<boolean> =>
  (await openDialog<boolean>(FormDialog, { question })) ?? false
