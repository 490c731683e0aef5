/** Fields that are filled in on the form itself. */
import type { Component } from 'vue'
import type { FieldOf, Style } from '../fields'
import type { Kind } from '../kind'
import CheckBoxField from './CheckBoxField.vue'
import CheckGroupField from './CheckGroupField.vue'
import DateField from './DateField.vue'
import ImgField from './ImgField.vue'
import InputField from './InputField.vue'
import LineField from './LineField.vue'
import MultilineField from './MultilineField.vue'
import ParseTextField from './ParseTextField.vue'
import PartField from './PartField.vue'
import PicksField from './PicksField.vue'
import PriorityField from './PriorityField.vue'
import RadioGroupField from './RadioGroupField.vue'
import RateField from './RateField.vue'
import SelectPopField from './SelectPopField.vue'
import SpanField from './SpanField.vue'
import SwitchField from './SwitchField.vue'
import TextAreaField from './TextAreaField.vue'
import TipField from './TipField.vue'
import { isNumberField } from './typing'
import YesNoField from './YesNoField.vue'
import YzmField from './YzmField.vue'

export interface SimpleKinds {
  input: {
    /**
     * An `amount` of money is exact to the cent. A `quantity` or a unit price can have more decimals. Neither can be negative unless it is
     * `signed`, and their digits are grouped while the user types. A `digit` is a whole number that isn't negative, such as a number of
     * people.
     */
    type?: 'text' | 'number' | 'amount' | 'quantity' | 'digit' | 'idcard' | 'password' | 'tel' | 'email'
    /** The amount or quantity may be negative. */
    signed?: boolean
  }
  /** `height` is the minimum height as a CSS length. With `rich`, the value is markup, but the user types plain text. */
  textArea: { height?: string; rich?: boolean }
  /** An amount of money, with Chinese capitals below it. */
  Multiline: { signed?: boolean }
  /** Read-only text. */
  span: object
  /** Text with markup. */
  parseText: object
  /** Computed from the other values, as in `x.数量 * x.单价`. */
  input_formula: { Formula?: string }
  /** A note, shown if `showtexttip` is set. */
  text_tip: { showtexttip?: boolean; color?: string }
  /** Filled in by the system, and shown only in a read-only form. */
  system: object
  line: { content?: string; style?: Style; styleIn?: Style }
  /** A picture, round unless `sq` is set. */
  img: { sq?: boolean }
  /** A date, or with `timeType` a date with a time. */
  date: {
    timeType?: 'date' | 'datetime' | 'datetime-all'
    startYear?: number | string
    endYear?: number | string
    /** Shows a button for today. */
    showToday?: boolean
  }
  /** A switch. */
  s: { color?: string; showIcon?: boolean }
  rate: { count?: number }
  /** Multiple choice from texts, or from entries whose `value` is stored. */
  checkBox: {
    list?: readonly (string | { value: string | number; label: string })[]
    /** A second tap deselects a choice. */
    multi?: boolean
    activeColor?: string
    color?: string
  }
  check_group: { list?: readonly { name: string; checked?: boolean }[] }
  /** Single choice from a few texts, or entries whose `value` is stored, all visible in the form. */
  picks: { list: readonly (string | { value: string; label: string; refusal?: string })[] }
  /** Single choice from texts, or from entries whose `value` is stored. */
  radio_group: { list: readonly (string | { value: string; label: string })[] }
  priority: { typeList?: readonly string[] }
  /** Single choice from an action sheet. With `Pop`, the user then enters a number or selects a rule. */
  selectPop: { typeList?: readonly { text: string }[]; Pop?: boolean }
  yesNo: object
  /** A custom control of the page. It receives `v-model`, and this description as `field`. */
  part: { part: Component }
  update: object
  editor: object
  /** A verification code that is sent to the phone number or email address in another field. */
  yzm: { relatCode?: string; button?: string; after?: string; unit?: string; time?: number; storage?: boolean; clear?: boolean }
}

/** The first choice, if the list is already loaded. */
const firstOf = ({ list }: { list?: readonly unknown[] }) => {
  const [first] = list ?? []
  return typeof first === 'object' ? (first as { value: unknown }).value : first
}
const typed = '甲'
const number = '1'

/** A value that isn't shown. */
const Nothing = () => null

export const simpleKinds: Record<keyof SimpleKinds, Kind> = {
  input: { component: InputField, typed: true, example: (field: FieldOf<'input'>) => (isNumberField(field) ? number : typed) },
  textArea: { component: TextAreaField, typed: true, example: typed },
  Multiline: { component: MultilineField, typed: true, example: number },
  span: { component: SpanField, readOnly: true },
  parseText: { component: ParseTextField, readOnly: true },
  input_formula: { component: SpanField, readOnly: true },
  text_tip: { component: TipField, bare: true },
  system: { component: SpanField, readOnly: true, onlyInView: true },
  line: { component: LineField, bare: true },
  img: { component: ImgField, readOnly: true },
  date: {
    component: DateField,
    opens: true,
    example: ({ timeType }: FieldOf<'date'>) => `2026-10-14${timeType?.startsWith('datetime') ? ' 09:30' : ''}`
  },
  s: { component: SwitchField, beside: true, example: true },
  rate: { component: RateField, example: 3 },
  checkBox: { component: CheckBoxField, list: true, example: (field: FieldOf<'checkBox'>) => [firstOf(field) ?? typed] },
  check_group: { component: CheckGroupField, example: [typed] },
  picks: { component: PicksField, example: firstOf },
  radio_group: { component: RadioGroupField, example: firstOf },
  priority: { component: PriorityField, example: ({ typeList }: FieldOf<'priority'>) => typeList?.[0] },
  selectPop: { component: SelectPopField, opens: true, example: ({ typeList }: FieldOf<'selectPop'>) => typeList?.[0]?.text },
  yesNo: { component: YesNoField, example: [{ Content: typed, type: '是' }] },
  part: { component: PartField },
  update: { component: Nothing, list: true },
  editor: { component: Nothing },
  yzm: { component: YzmField, typed: true, example: number }
}
