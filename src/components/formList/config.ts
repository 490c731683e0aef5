/** How a form looks and checks, where a page wants it otherwise. */
import type { Style } from './fields'

export interface FormConfig {
  /** Captions over the fields. */
  labelShow: boolean
  labelWidth?: string
  labelAlign: 'left' | 'center' | 'right' | 'justify'
  labelStyle?: Style
  /** Of the caption's text alone. */
  labelStyleIn?: Style
  /** Marks of required fields. */
  required: boolean
  requiredContent: string
  requiredStyle?: Style
  requiredInStyle?: Style
  formListItem?: Style
  inputItemStyle?: Style
  inputStyleOut?: Style
  /** The check stops at the first fault. */
  once: boolean
}

export const defaults: FormConfig = { labelShow: true, labelAlign: 'left', required: true, requiredContent: '*', once: true }
