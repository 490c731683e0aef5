/** How a form looks and checks, where a page wants it otherwise. */
import type { StyleValue } from 'vue'
import type { Style } from './fields'

export interface FormConfig {
  /** Captions over the fields. */
  labelShow: boolean
  labelWidth?: string
  labelAlign: 'left' | 'center' | 'right' | 'justify'
  labelStyle?: Style
  /** Of the caption's text alone. */
  labelStyleIn?: Style
  /** A field must be filled in only when it says so. */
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
  /** The check stops at the first fault. */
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
  /** The style of the line in which a caption stands. */
  caption: StyleValue
}

export function settingsOf(config?: Partial<FormConfig>): Settings {
  const all = { ...defaults, ...config }
  const { labelWidth, labelAlign, labelStyle } = all
  return { ...all, caption: [{ width: labelWidth, textAlign: labelAlign, textAlignLast: labelAlign }, labelStyle] }
}
