/** How the form handles a kind of field. */
import type { Component } from 'vue'
import type { FormField } from './fields'

export interface Kind {
  /**
   * The control. It takes `v-model` for the value and `field` for its descriptor, whose `disabled` asks for a read-only look,
   * and never changes what it was given: a list with one entry less is a new list.
   */
  component: Component
  /** Text is typed: its hint begins with 请输入, and a tap anywhere on the row puts the cursor into it. */
  typed?: true
  /** The value is chosen: its hint begins with 请选择, and a tap anywhere on the row calls the control's exposed `open()`. */
  opens?: true
  /** The value comes from elsewhere: nobody types or chooses it here. */
  shows?: true
  /** The control draws its whole row; otherwise the form sets it under the label. */
  bare?: true
  /** Shown only where the form is read, not filled in. */
  onlyInView?: true
  /** An example of what the control gives: the record's field is tried with it. */
  gives?: unknown | ((field: FormField) => unknown)
  /** Starts as an empty list, and is saved as the text "[]" while it holds nothing. */
  list?: true
}
