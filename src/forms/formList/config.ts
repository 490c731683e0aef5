/** Settings for the look and the validation of a form. */
import type { StyleValue } from 'vue'
import type { Style } from './fields'

export interface FormConfig {
  /** Shows labels above the fields. */
  labelShow: boolean
  labelWidth?: string
  labelAlign: 'left' | 'center' | 'right' | 'justify'
  labelStyle?: Style
  /** The style of the label's text. */
  labelStyleIn?: Style
  /** Fields are optional unless they set `required`. */
  optional: boolean
  /** Marks of required fields. */
  required: boolean
  requiredContent: string
  requiredStyle?: Style
  requiredInStyle?: Style
  /** Of each field. */
  formListItem?: Style
  inputItemStyle?: Style
  /** Of its control. */
  inputStyleOut?: Style
  /** The validation stops at the first error. */
  once: boolean
  /** The values only select what a page shows, so the user can leave it without saving them. */
  filter: boolean
}

const defaults: FormConfig = {
  labelShow: true,
  labelAlign: 'left',
  optional: false,
  required: true,
  requiredContent: '*',
  once: true,
  filter: false
}

export type Settings = FormConfig & {
  /** The style of the line that contains the label. */
  caption: StyleValue
}

export function settingsOf(config?: Partial<FormConfig>): Settings {
  const all = { ...defaults, ...config }
  const { labelWidth, labelAlign, labelStyle } = all
  return { ...all, caption: [{ width: labelWidth, textAlign: labelAlign, textAlignLast: labelAlign }, labelStyle] }
}
