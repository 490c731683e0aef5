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
import YesNoField from './YesNoField.vue'
import YzmField from './YzmField.vue'

export interface SimpleKinds {
  input: {
    type?: 'text' | 'number' | 'digit' | 'idcard' | 'password' | 'tel' | 'email'
    /** An amount: its digits stand in groups while it is typed. */
    grouped?: boolean
    /** Keys of the app's own, with minus and point, large enough for a thumb in a glove. */
    keys?: boolean
  }
  /** `height` is the least, as a length. With `rich` the value is markup, while the user types plain text. */
  textArea: { height?: string; rich?: boolean }
  /** An amount of money, with its capitals under it. */
  Multiline: object
  /** Text to read. */
  span: object
  /** Text with markup. */
  parseText: object
  /** Computed from the other values, as in `x.数量 * x.单价`. */
  input_formula: { Formula?: string }
  /** A note, while `showtexttip` is set. */
  text_tip: { showtexttip?: boolean; color?: string }
  /** Filled in by the system; shown where the form is only read. */
  system: object
  line: { content?: string; style?: Style; styleIn?: Style }
  /** A picture, round unless `sq` is set. */
  img: { sq?: boolean }
  /** A day, or with `timeType` a moment. */
  date: {
    timeType?: 'date' | 'datetime' | 'datetime-all'
    startYear?: number | string
    endYear?: number | string
    /** Offers today at a tap. */
    showToday?: boolean
  }
  /** A switch. */
  s: { color?: string; showIcon?: boolean }
  rate: { count?: number }
  /** Any of some texts, or of entries whose `value` is kept. */
  checkBox: {
    list?: readonly (string | { value: string | number; label: string })[]
    /** A second tap takes a choice back. */
    multi?: boolean
    activeColor?: string
    color?: string
  }
  check_group: { list?: readonly { name: string; checked?: boolean }[] }
  /** One of a few texts, or of entries whose `value` is kept, all in sight. */
  picks: { list: readonly (string | { value: string; label: string; refusal?: string })[] }
  /** One of some texts, or of entries whose `value` is kept. */
  radio_group: { list: readonly (string | { value: string; label: string })[] }
  priority: { typeList?: readonly string[] }
  /** One of some texts from a sheet. With `Pop` a number or a rule is asked for next. */
  selectPop: { typeList?: readonly { text: string }[]; Pop?: boolean }
  yesNo: object
  /** A control of the page's own: takes `v-model`, and `field` for the rest of what is said here. */
  part: { part: Component }
  update: object
  editor: object
  /** A code that is sent to the number or address in another field. */
  yzm: { relatCode?: string; button?: string; after?: string; unit?: string; time?: number; storage?: boolean; clear?: boolean }
}

/** The first that there is to choose, if the list is there already. */
const firstOf = ({ list }: { list?: readonly unknown[] }) => {
  const [first] = list ?? []
  return typeof first === 'object' ? (first as { value: unknown }).value : first
}
const typed = '甲'
const number = '1'

/** Holds a value and shows nothing. */
const Nothing = () => null

export const simpleKinds: Record<keyof SimpleKinds, Kind> = {
  input: {
    component: InputField,
    typed: true,
    gives: ({ type }: FieldOf<'input'>) => (type === 'number' || type === 'digit' ? number : typed)
  },
  textArea: { component: TextAreaField, typed: true, gives: typed },
  Multiline: { component: MultilineField, typed: true, gives: number },
  span: { component: SpanField, shows: true },
  parseText: { component: ParseTextField, shows: true },
  input_formula: { component: SpanField, shows: true },
  text_tip: { component: TipField, bare: true },
  system: { component: SpanField, shows: true, onlyInView: true },
  line: { component: LineField, bare: true },
  img: { component: ImgField, shows: true },
  date: {
    component: DateField,
    opens: true,
    gives: ({ timeType }: FieldOf<'date'>) => `2026-10-14${timeType?.startsWith('datetime') ? ' 09:30' : ''}`
  },
  s: { component: SwitchField, gives: true },
  rate: { component: RateField, gives: 3 },
  checkBox: { component: CheckBoxField, list: true, gives: (field: FieldOf<'checkBox'>) => [firstOf(field) ?? typed] },
  check_group: { component: CheckGroupField, gives: [typed] },
  picks: { component: PicksField, gives: firstOf },
  radio_group: { component: RadioGroupField, gives: firstOf },
  priority: { component: PriorityField, gives: ({ typeList }: FieldOf<'priority'>) => typeList?.[0] },
  selectPop: { component: SelectPopField, opens: true, gives: ({ typeList }: FieldOf<'selectPop'>) => typeList?.[0]?.text },
  yesNo: { component: YesNoField, gives: [{ Content: typed, type: '是' }] },
  part: { component: PartField },
  update: { component: Nothing, list: true },
  editor: { component: Nothing },
  yzm: { component: YzmField, typed: true, gives: number }
}
