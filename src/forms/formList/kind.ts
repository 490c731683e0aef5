/** How the form handles a field type. */
import type { Component } from 'vue'
import type { FormField, FormValues } from './fields'

export interface Kind {
  /**
   * The control. It receives the value as `v-model` and its description as `field`. With `field.disabled`, it must look read-only.
   * It never mutates its value: removing an entry creates a new list.
   */
  component: Component
  /** The user types text. The placeholder starts with 请输入, and a tap anywhere on the row focuses the field. */
  typed?: true
  /** The user chooses a value. The placeholder starts with 请选择, and a tap anywhere on the row calls the control's exposed `open()`. */
  opens?: true
  /** The user doesn't enter the value here. */
  readOnly?: true
  /** The control renders its whole row. Otherwise the form places it below the label. */
  bare?: true
  /** The control is small, and has its place beside the label instead of below it. */
  beside?: true
  /** Shown only in a read-only form. */
  onlyInView?: true
  /** Returns the warning that the control shows if the field doesn't fit other values. It may be saved nevertheless. */
  warning?(code: string, values: FormValues): string | undefined
  /** An example of the control's values, with which the record's codec is checked. */
  example?: unknown | ((field: FormField) => unknown)
  /** The initial value is an empty list, which is saved as the text "[]". */
  list?: true
}
