import { present } from '@/runtime/present'
import FormDialog from './FormDialog.vue'
import type { FormField, Values } from './fields'

export interface FormQuestion {
  title: string
  confirmText?: string
  /** Where they follow the values, they are asked for anew with each change. */
  fields: FormField[] | ((values: Values) => FormField[])
  /** What it starts from, and keeps what was entered when the dialog is left. */
  values?: Values
  /** Runs once at a time, on values that have been checked. The dialog stays open where it fails or answers false. */
  save(values: Values): Promise<unknown>
}

/** Asks for a few values in a dialog over the page. True once they are saved. */
export const askForm = async (question: FormQuestion): Promise<boolean> => (await present<boolean>(FormDialog, { question })) ?? false
