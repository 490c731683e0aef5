/**
 * A form is a list of fields. Each has a field type (`el`), and settings that depend on it: a wrong one doesn't compile.
 * The settings of a field type are defined next to its control, in the file `kinds.ts` of its folder.
 */
import type { PickerKinds } from '@/forms/pickers/fields/kinds'
import type { RowKinds } from '@/forms/rows/fields/kinds'
import type { UploadKinds } from '@/forms/uploads/fields/kinds'
import type { SimpleKinds } from './fields/kinds'

/** The values of a form by the codes of its fields. */
export type FormValues = Record<string, unknown>

/** Settings of all field types. */
export interface AnyField<Code extends string = string> {
  /** The name of the value in the record. Notes and lines have none. */
  code?: Code
  label?: string
  /** Fields are required unless this is false. */
  required?: boolean | 0 | '0' | ''
  /** Read-only. */
  disabled?: boolean
  placeholder?: string
  /** The title of the field's picker, if the label isn't clear enough. */
  title?: string
  /** The message for an empty required field, instead of "… 没有填写". `errTips` replaces it. */
  errTip?: string
  /** The message for any invalid value. `errTip` is only for an empty field. */
  errTips?: string
  /** The name of a pattern. */
  rexType?: RexType
  rexStr?: RegExp
  minlength?: number
  maxlength?: number
  /** The value must equal that of another field. */
  sameCode?: Code
  /** Returns why the value doesn't fit those of other fields. */
  refuse?(values: FormValues): string | undefined
  /** The group to which the field belongs. */
  GroupName?: string
  /** The field is shown, and then required, while this holds for the values `x`, as in `x.QSType == "安全"`. */
  ShowCondition?: string
  /** A text below the field, such as a total or a limit. */
  note?: FieldText
  /** The same as a warning. */
  warning?: FieldText
  /** A button at the end of the field, as text with markup. */
  rightClick?: string
  rightClickStyle?: Style
  /** The style of the label. */
  customStyle?: Style
}
export type RexType = 'zh' | 'number' | 'password' | 'phone' | 'email' | 'idCard'
/** A text, or a function that computes it from the values. */
export type FieldText = string | ((values: FormValues) => string | undefined)
export type Style = string | Record<string, string | number>

export interface FieldKinds extends SimpleKinds, PickerKinds, UploadKinds, RowKinds {}
export type FieldKind = keyof FieldKinds

/** The description of a field of one type, as its control receives it. */
export type FieldOf<K extends FieldKind, Code extends string = string> = AnyField<Code> & FieldKinds[K] & { el: K }

/** The same for a line of text, which needs no `el`. */
export type TextField<Code extends string = string> = AnyField<Code> & FieldKinds['input'] & { el?: undefined }

/** The description of a field in a page. */
export type FormField<Code extends string = string> = { [K in FieldKind]: FieldOf<K, Code> }[FieldKind] | TextField<Code>
