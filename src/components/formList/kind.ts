/** What the form knows of a kind of field, beside its settings. */
import { type Component, defineAsyncComponent } from 'vue'

export interface Kind {
  /**
   * The control. It takes `v-model` for the value and `field` for its descriptor, whose `disabled` asks for a read-only look,
   * and never changes what it was given: a list with one entry less is a new list.
   */
  component: Component
  /** A tap anywhere on the field's row calls the control's exposed `open()`. */
  opens?: true
  /** The control draws its whole row; otherwise the form sets it under the label. */
  bare?: true
  /** Starts as an empty list, and is saved as the text "[]" while it holds nothing. */
  list?: true
}

/** A control whose code is fetched with the first form that shows it. */
export const later = (load: () => Promise<{ default: Component }>): Component => defineAsyncComponent(load)
