/**
 * A form is a list of fields. Each has a kind (`el`), and settings that depend on it: a wrong one doesn't compile.
 * The settings of a kind stand beside its control, in the file `kinds.ts` of its folder.
 */
import type { PickerKinds } from '@/forms/pickers/fields/kinds'
import type { RowKinds } from '@/forms/rows/fields/kinds'
import type { UploadKinds } from '@/forms/uploads/fields/kinds'
import type { SimpleKinds } from './fields/kinds'

/** The values of a form by the codes of its fields. */
export type FormValues = Record<string, unknown>

/** The settings of every kind of field. */
export interface AnyField<Code extends string = string> {
  /** Names the field's value; a note or a line has none. */
  code?: Code
  label?: string
  /** A field must be filled in unless this says otherwise. */
  required?: boolean | 0 | '0' | ''
  /** Shown, but not to be changed. */
  disabled?: boolean
  placeholder?: string
  /** Heads the picker that the field opens, where the label doesn't say enough. */
  title?: string
  /** The message for an empty required field, instead of "… 没有填写". `errTips` replaces it. */
  errTip?: string
  /** The message for any fault of the value; `errTip` is only for an empty field. */
  errTips?: string
  /** A pattern by name. */
  rexType?: RexType
  rexStr?: RegExp
  minlength?: number
  maxlength?: number
  /** The value must equal that of another field. */
  sameCode?: Code
  /** The group under whose heading the field stands. */
  GroupName?: string
  /** The field is shown, and then required, while this holds for the values `x`, as in `x.QSType == "安全"`. */
  ShowCondition?: string
  /** Stands under the field: a total, a limit, what comes of the value. */
  note?: FieldText
  /** The same, where the user should look twice. */
  warning?: FieldText
  /** A button at the end of the field, as text with markup. */
  rightClick?: string
  rightClickStyle?: Style
  /** Of the label. */
  customStyle?: Style
}
export type RexType = 'zh' | 'number' | 'password' | 'phone' | 'email' | 'idCard'
/** A text, or one that follows the values. */
export type FieldText = string | ((values: FormValues) => string | undefined)
export type Style = string | Record<string, string | number>

export interface FieldKinds extends SimpleKinds, PickerKinds, UploadKinds, RowKinds {}
export type FieldKind = keyof FieldKinds

/** The descriptor of a field of one kind, as its control receives it. */
export type FieldOf<K extends FieldKind, Code extends string = string> = AnyField<Code> & FieldKinds[K] & { el: K }

/** The same for a line of text, which needs no `el`. */
export type TextField<Code extends string = string> = AnyField<Code> & FieldKinds['input'] & { el?: undefined }

/** The descriptor of a field as a page writes it. */
export type FormField<Code extends string = string> = { [K in FieldKind]: FieldOf<K, Code> }[FieldKind] | TextField<Code>
