/** The rows of a form field whose value is a list, edited in place. */
import { computed, ref, watch } from 'vue'
import { parseList } from '@/entities/json'
import { amountLimits, hasPercent, type NumberLimits, numberFault, quantityLimits } from '@/forms/formList/fields/typing'

export type Row = Record<string, unknown>

export interface Column<R extends Row = Row> {
  code: keyof R & string
  label: string | ((row: R) => string)
  /** How it is filled in; a line of text by default. A `quantity` can also be a unit price. `pick` emits an event of that name. */
  el?: 'amount' | 'quantity' | 'day' | 'switch' | 'pick'
  placeholder?: string
  disabled?: boolean
  /** Takes the whole width. */
  wide?: boolean
}

/** The settings of one kind of row list. */
export interface RowKind<R extends Row = Row> {
  columns: readonly Column<R>[]
  /** Creates the first row of an empty list, and each row that the user adds. Without it the rows are read-only. */
  newRow?(): R
  /** The value is JSON text instead of a list. */
  asText?: boolean
  /** A field that holds the row's number. */
  numbered?: keyof R & string
  /** The numbers of the rows; they count from 1 by default. */
  numbers?(rows: readonly R[]): (number | string)[]
  /** Returns other fields that follow from the one that the user has changed, and from the other rows. */
  follow?(row: R, code: keyof R & string, others: readonly R[]): Partial<R>
  /** Whether a row can neither be edited nor removed. */
  isLocked?(row: R): boolean
  /** Returns why a row can't be saved. */
  fault?(row: R): string | undefined
  /** Convert between an entry of the value and a row, if they differ. */
  read?(raw: unknown): R
  write?(row: R): unknown
}

interface KeyedRow {
  readonly key: number
  row: Row
  /** Whether the row had no content when it was added or loaded. */
  readonly isBlank: boolean
  /** A new row as it was added. Its defaults can depend on the day, which may have changed since. */
  readonly added?: string
}

const text = (value: unknown) => JSON.stringify(value)

/** Returns the limits of a column for numbers; `undefined` for other columns. */
export function limitsOf({ el, label }: Pick<Column, 'el' | 'label'>): NumberLimits | undefined {
  const limits = el === 'amount' ? amountLimits : el === 'quantity' ? quantityLimits : undefined
  return limits && { ...limits, isPercent: typeof label === 'string' && hasPercent(label) }
}

/**
 * The editable rows of a value. Each keeps all fields that the server has stored, and its key while other rows are added or
 * removed, so that the focused input stays.
 */
export function useRows(kind: () => RowKind, value: () => unknown, change: (value: unknown) => void) {
  let count = 0
  /** Whether all columns are empty. A switch never is. */
  const isBlank = (row: Row) => kind().columns.every(({ code, el }) => el !== 'switch' && !row[code])
  const addKey = (row: Row): KeyedRow => ({ key: ++count, row, isBlank: isBlank(row) })
  const addNew = (row: Row): KeyedRow => ({ ...addKey(row), added: text(row) })
  const rows = ref<KeyedRow[]>([])
  const isUntouched = ({ row, added }: KeyedRow) => [added, text(kind().newRow?.())].includes(text(row))
  /** An untouched new row doesn't belong to the value, nor does a row that the user has emptied: the first one can't be removed otherwise. */
  const isIncluded = (kept: KeyedRow) => !isUntouched(kept) && (kept.isBlank || !isBlank(kept.row))

  const numbersOf = (list: readonly Row[]): (number | string)[] => kind().numbers?.(list) ?? list.map((_, place) => place + 1)

  function currentValue(): unknown[] {
    const { numbered, write = row => row } = kind()
    const included = rows.value.filter(isIncluded).map(({ row }) => row)
    const numbers = numbersOf(included)
    return included.map((row, place) => write(numbered ? { ...row, [numbered]: numbers[place] } : { ...row }))
  }

  // Replaces the rows when the form shows another record, but not when the value is the one emitted here.
  watch(
    () => text(parseList(value())),
    json => {
      if (rows.value.length && json === text(currentValue())) return
      const { read = row => row as Row, newRow } = kind()
      const list = parseList<unknown>(json).map(read)
      rows.value = list.length || !newRow ? list.map(addKey) : [addNew(newRow())]
    },
    { immediate: true }
  )

  const emitValue = () => change(kind().asText ? text(currentValue()) : currentValue())
  return {
    rows,
    numbers: computed(() => numbersOf(rows.value.map(({ row }) => row))),
    /** Returns the first fault of the rows that the user can edit and that belong to the value. */
    fault(): string | undefined {
      const { columns, fault, isLocked } = kind()
      const faults = rows.value
        .filter(kept => isIncluded(kept) && !isLocked?.(kept.row))
        .flatMap(({ row }) => [...columns.map(column => limitsOf(column) && numberFault(row[column.code], limitsOf(column))), fault?.(row)])
      return faults.find(Boolean)
    },
    edit(kept: KeyedRow, changed: Row): void {
      const row = { ...kept.row, ...changed }
      const [code = ''] = Object.keys(changed)
      const others = rows.value.filter(({ key }) => key !== kept.key).map(({ row }) => row)
      kept.row = { ...row, ...kind().follow?.(row, code, others) }
      emitValue()
    },
    /** Adds a row. It becomes part of the value with its first change. */
    add(): void {
      rows.value.push(addNew(kind().newRow?.() ?? {}))
    },
    remove(kept: KeyedRow): void {
      rows.value = rows.value.filter(other => other.key !== kept.key)
      emitValue()
    }
  }
}
