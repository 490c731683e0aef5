/** Fields that are filled in on the form itself. */
import type { Style } from '../fields'
import type { Kind } from '../kind'

export interface SimpleKinds {
  input: { type?: 'text' | 'number' | 'digit' | 'idcard' | 'password'; getPhone?: string }
  /** `height` is the least, as a length. */
  textArea: { height?: string }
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
  /** What the system fills in; shown where the form is only read. */
  system: object
  line: { content?: string; style?: Style; styleIn?: Style }
  /** A picture, round unless `sq` is set. */
  img: { sq?: boolean }
  /** A day, or with `timeType` a moment. */
  date: {
    timeType?: 'date' | 'datetime' | 'datetime-all'
    type?: string
    startYear?: number | string
    endYear?: number | string
    ZIndex?: number
  }
  /** A switch. */
  s: { color?: string; showIcon?: boolean }
  rate: { count?: number }
  checkBox: {
    list?: readonly (string | { value: string | number; label: string })[]
    listType?: 'String' | 'Object'
    /** A second tap takes a choice back. */
    multi?: boolean
    activeColor?: string
    color?: string
  }
  check_group: { list?: readonly { name: string; checked?: boolean }[] }
  radio_group: { list?: readonly string[] }
  priority: { typeList?: readonly string[] }
  /** One of some texts from a sheet. With `Pop` a number or a rule is asked for next. */
  selectPop: { typeList?: readonly { text: string }[]; Pop?: boolean }
  yesNo: object
  update: object
  editor: object
  /** A code that is sent to the number or address in another field. */
  yzm: { relatCode?: string; button?: string; after?: string; unit?: string; time?: number; storage?: boolean; clear?: boolean }
}

export const simpleKinds: Partial<Record<keyof SimpleKinds, Kind>> = {}
