/** The field types of custom forms: their controls, and the conversion of their values. The server stores a value and a display text. */
import { parseList } from '@/entities/json'
import { isAmountLabel } from '@/entities/numbers'
import type { NamedID } from '@/entities/user'
import type { CustomColumn, CustomHeader } from '@/entities/workflow'
import type { FieldKinds, FormField } from '@/forms/formList/fields'
import type { ValueOption } from '@/forms/pickers/fields/kinds'
import type { PickedMember } from '@/forms/pickers/members'
import type { PickedProject } from '@/forms/pickers/projects'

/**
 * `Value` is the data and `ShowValue` the display text. Which of them `read` uses depends on the
 * type.
 */
type StoredValue = Pick<CustomColumn, 'Value' | 'ShowValue'>
/**
 * `write` has to produce what `read` of the same type understands. It also gets undefined, for a
 * field without a value.
 */
interface ValueCodec {
  read(kept: StoredValue): unknown
  write(value: unknown): StoredValue
}
/**
 * A union with one member per control, so `el` decides which other properties are allowed.
 * `required` is included because a type can override the header's setting: `fieldsOf` spreads the
 * control last.
 */
type Control = { [K in keyof FieldKinds]: FieldKinds[K] & { el: K } }[keyof FieldKinds] & Pick<FormField, 'required'>
export interface EnterKind extends ValueCodec {
  /** Returns the form field, with the options from the header. `organisation` is the ID of the one whose people can be selected. */
  control(header: CustomHeader, organisation: string): Control
}

/**
 * The text is its own display text. A missing value becomes an empty string, but false becomes
 * 'false'.
 */
const text: ValueCodec = {
  read: ({ ShowValue }) => ShowValue,
  write(value) {
    const ShowValue = String(value ?? '')
    return { Value: ShowValue, ShowValue }
  }
}
/**
 * Writes like text, and differs only in reading. `leadingNumber` is declared below, which works
 * because it isn't called before `read` runs.
 */
const number: ValueCodec = { ...text, read: ({ ShowValue }) => leadingNumber(ShowValue) }
/**
 * Keeps the number as text, so '2.50' doesn't lose its zero. '12.5元' gives '12.5', and '约3' gives
 * an empty string, because the number has to come first.
 */
const leadingNumber = (value: string): string => /^\s*([+-]?(?:\d+\.?\d*|\.\d+))/.exec(value)?.[1] ?? ''
/** The label tells whether a number is an amount, a quantity or a unit price. These can only be negative if they describe a change. */
const numberOf = (label: string) => ({
  type: isAmountLabel(label) ? ('amount' as const) : /数量|单价/.test(label) ? ('quantity' as const) : ('number' as const),
  signed: /变更|调整|增减|差额/.test(label)
})

/**
 * The control has only the date, while `Value` carries a time: '2026-03-06' is stored as
 * '2026-03-06 00:00:00'. Cutting to ten characters also accepts a full time, as a default such as
 * 时间.明天 supplies. An empty date is stored as null, not as a time without a date.
 */
const day: ValueCodec = {
  read: ({ ShowValue }) => ShowValue.slice(0, 10),
  write(value) {
    const ShowValue = String(value ?? '').slice(0, 10)
    return { Value: ShowValue ? `${ShowValue} 00:00:00` : null, ShowValue }
  }
}
/**
 * The same JSON text is stored twice, so `read` can do with `ShowValue`.
 */
const rows: ValueCodec = {
  read: ({ ShowValue }) => parseList(ShowValue),
  write(value) {
    const ShowValue = JSON.stringify(parseList(value))
    return { Value: ShowValue, ShowValue }
  }
}

/** Converts between a control's value and the ID and name that are stored. */
interface Choice<T> {
  from(named: NamedID): T
  to(chosen: T): NamedID
}
const option: Choice<ValueOption> = {
  from: ({ ID, Name }) => ({ valueCode: ID, valueName: Name }),
  // Stores the name as the ID too and drops `valueCode`. The value comes back unchanged because
  // the options of `select2` use the name as their code.
  to: ({ valueName }) => ({ ID: valueName, Name: valueName })
}
const word: Choice<string> = { from: ({ Name }) => Name, to: chosen => ({ ID: chosen, Name: chosen }) }
const member: Choice<PickedMember> = {
  from: ({ ID, Name }) => ({ UserID: ID, UserName: Name }),
  to: ({ UserID, UserName }) => ({ ID: UserID, Name: UserName })
}
/**
 * `to` copies just these two properties, so anything else on a picked department isn't stored.
 */
const depart: Choice<NamedID> = { from: named => named, to: ({ ID, Name }) => ({ ID, Name }) }

/**
 * `join` puts commas between the names. This text is for display: `several` reads the list from
 * `Value`, so a comma within a name does no harm there.
 */
const namesOf = (list: NamedID[]) => list.map(({ Name }) => Name).join()

/**
 * For types that store a JSON list in `Value`. An entry can also be a plain string, as in the
 * default '["甲"]', and then serves as both ID and name. An empty list is stored as '[]' with an
 * empty display text.
 */
const several = <T>({ from, to }: Choice<T>): ValueCodec => ({
  read: ({ Value }) => parseList<NamedID | string>(Value).map(one => from(typeof one === 'string' ? { ID: one, Name: one } : one)),
  write(value) {
    const chosen = parseList<T>(value).map(to)
    return { Value: JSON.stringify(chosen), ShowValue: namesOf(chosen) }
  }
})
/**
 * For types that store a bare ID, though the control still works with a list. A person with ID 8
 * is stored as '8' and their name, and comes back as a list of one. An empty `ShowValue` means
 * that nothing is chosen.
 */
const single = <T>({ from, to }: Choice<T>): ValueCodec => ({
  read: ({ Value, ShowValue }) => (ShowValue ? [from({ ID: Value ?? '', Name: ShowValue })] : []),
  write(value) {
    const chosen = parseList<T>(value).map(to)
    return { Value: chosen.at(-1)?.ID ?? '', ShowValue: namesOf(chosen) }
  }
})

const project: ValueCodec = {
  // `Value` is a single JSON object, so the brackets turn it into a list. An empty one becomes
  // '[]', which means no project. Entries without an ID are dropped.
  read: ({ Value }) => parseList<PickedProject>(`[${Value ?? ''}]`).filter(one => one?.ID),
  write(value) {
    const [chosen] = parseList<PickedProject>(value)
    // Stores the whole object, so that properties such as `ProjectType` survive, unlike with
    // departments.
    return { Value: chosen ? JSON.stringify(chosen) : '', ShowValue: chosen?.Name ?? '' }
  }
}

const options = ({ Options }: CustomHeader) => parseList<string>(Options)
/**
 * Fixes the selection type and returns the `control` function. `as const` keeps `el` and `type` as
 * literals, which the union `Control` needs.
 */
const people = (type: 'radio' | 'checkbox') => (_: CustomHeader, Organization_ID: string) =>
  ({ el: 'OrzMemberList', type, apiType: 'OrzSysUser', Organization_ID }) as const
/** The organisation's ID is passed as `ProjectID`, because the endpoint for departments expects it there. */
const departs = (type: 'radio' | 'checkbox') => (_: CustomHeader, ProjectID: string) => ({ el: 'orz_depart_one', type, ProjectID }) as const
const files: EnterKind = { ...rows, control: () => ({ el: 'uploadFile' }) }

/**
 * The keys must equal the `EnterType` of the headers exactly, including the spelling of
 * `select_projcet`; with any other key, `kindOf` would treat the field as text. Spreading a codec
 * works because no `read` or `write` uses `this`.
 */
const kinds: Partial<Record<string, EnterKind>> = {
  input_text: { ...text, control: () => ({ el: 'input', type: 'text' }) },
  input_number: { ...number, control: ({ Name }) => ({ el: 'input', ...numberOf(Name) }) },
  input_datetime: { ...day, control: () => ({ el: 'date', timeType: 'date', startYear: 1950 }) },
  input_datetime_local: { ...text, control: () => ({ el: 'date', timeType: 'datetime', startYear: 1950 }) },
  select2: {
    ...several(option),
    // Name and code are the same here, which `option` relies on.
    control: header => ({
      el: 'selectMultiple',
      type: 'checkbox',
      avatorStatus: false,
      list: options(header).map(name => ({ valueName: name, valueCode: name }))
    })
  },
  check_group: { ...several(word), control: header => ({ el: 'checkBox', multi: true, list: options(header) }) },
  select: { ...text, control: header => ({ el: 'select', list: options(header) }) },
  radio_group: { ...text, control: header => ({ el: 'radio_group', list: options(header) }) },
  orz_user: { ...single(member), control: people('radio') },
  orz_user_more: { ...several(member), control: people('checkbox') },
  textarea: { ...text, control: () => ({ el: 'textArea' }) },
  // Nobody can fill these in, so they aren't required.
  label: { ...text, control: () => ({ el: 'span', required: false }) },
  system: { ...text, control: () => ({ el: 'system', required: false }) },
  file: files,
  AnnexFile: files,
  input_formula: { ...text, control: ({ Formula }) => ({ el: 'input_formula', Formula }) },
  form_table: { ...rows, control: header => ({ el: 'form_table', list: options(header) }) },
  orz_depart_one: { ...single(depart), control: departs('radio') },
  orz_depart_more: { ...several(depart), control: departs('checkbox') },
  select_projcet: { ...project, control: (_, Organization_ID) => ({ el: 'select_project', type: 'radio', Organization_ID }) }
}

/** Returns the field type of a header. Unknown ones are text fields. */
export const kindOf = ({ EnterType }: Pick<CustomHeader, 'EnterType'>): EnterKind =>
  (Object.hasOwn(kinds, EnterType) && kinds[EnterType]) || (kinds.input_text as EnterKind)
