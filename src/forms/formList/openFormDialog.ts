import type { glyphs } from '@/look/glyphs'
import { openDialog } from '@/runtime/present'
import FormDialog from './FormDialog.vue'
import type { FormField, FormValues } from './fields'

export interface FormQuestion<Code extends string = string> {
  title: string
  /** An explanation above the fields. */
  text?: string
  /** Stands over the title, in the colours of a status. */
  sign?: { icon: keyof typeof glyphs; status: `s${number}` }
  /** Marks what can't be undone. */
  danger?: boolean
  confirmText?: string
  cancelText?: string
  /** False where there is nothing to decide. */
  cancel?: boolean
  /** As a length; a phone's is set. */
  width?: string
  /** Where they follow the values, they are asked for anew with each change. */
  fields?: readonly FormField<Code>[] | ((values: FormValues) => readonly FormField<Code>[])
  /** The initial values. They keep what was entered when the dialog is left. */
  values?: FormValues
  /** Runs once at a time, on values that have been checked. The dialog stays open where it fails or answers false. */
  save?(values: Record<NoInfer<Code>, unknown>): unknown
}

/** Asks for a few values in a dialog over the page, or only whether to go on. True once that is done. */
export const openFormDialog = async <const Code extends string>(question: FormQuestion<Code>): Promise<boolean> =>
  (await openDialog<boolean>(FormDialog, { question })) ?? false
