/** Rows that are edited in place, in a field whose value is a list of them. */
import { computed, ref, watch } from 'vue'
import { parseList } from '@/entities/json'
import { amountLimits, type NumberLimits, numberFault } from '@/forms/formList/fields/typing'

export type Row = Record<string, unknown>

export interface Column<R extends Row = Row> {
  code: keyof R & string
  label: string | ((row: R) => string)
  /** How it is filled in; a line of text by default. A price has as many decimals as the user types. `pick` emits an event of that name. */
  el?: 'amount' | 'price' | 'day' | 'switch' | 'pick'
  placeholder?: string
  disabled?: boolean
  /** Over the whole width. */
  wide?: boolean
}

/** The settings of one kind of row list. */
export interface RowKind<R extends Row = Row> {
  columns: readonly Column<R>[]
  /** The row that an empty list starts with, and that the user adds. Without it the rows are only read. */
  newRow?(): R
  /** The value is the list's JSON text. */
  asText?: boolean
  /** A field that holds the row's number. */
  numbered?: keyof R & string
  /** The numbers of the rows; they count from 1 by default. */
  numbers?(rows: readonly R[]): number[]
  /** Other fields that change along with the one that the user has changed. */
  follow?(row: R, code: keyof R & string): Partial<R>
  /** Whether a row is worth saving; one that is still as it was added isn't by default. */
  counts?(row: R): boolean
  /** Whether a row can neither be edited nor removed. */
  isLocked?(row: R): boolean
  /** Returns why a row can't be saved. */
  fault?(row: R): string | undefined
  /** Where the list holds something else than the rows themselves. */
  read?(raw: unknown): R
  write?(row: R): unknown
}

interface Kept {
  readonly key: number
  row: Row
}

const text = (value: unknown) => JSON.stringify(value)

/** Returns the limits of a column for numbers; `undefined` for other columns. */
export const limitsOf = ({ el }: Pick<Column, 'el'>): NumberLimits | undefined =>
  el === 'amount' ? amountLimits : el === 'price' ? { min: 0 } : undefined

/**
 * The rows behind a value. Each keeps all that the server has stored with it, and its place on the screen while others
 * come and go, so that whoever types goes on typing.
 */
export function useRows(kind: () => RowKind, value: () => unknown, change: (value: unknown) => void) {
  let count = 0
  const keep = (row: Row): Kept => ({ key: ++count, row })
  const rows = ref<Kept[]>([])
  const isTouched = (row: Row) => text(row) !== text(kind().newRow?.())

  const numbersOf = (list: readonly Row[]): number[] => kind().numbers?.(list) ?? list.map((_, place) => place + 1)

  function worth(): unknown[] {
    const { numbered, counts = isTouched, write = row => row } = kind()
    const counting = rows.value.map(({ row }) => row).filter(counts)
    const numbers = numbersOf(counting)
    return counting.map((row, place) => write(numbered ? { ...row, [numbered]: numbers[place] } : { ...row }))
  }

  // Another record in the form brings rows of its own; what comes back from here is known already.
  watch(
    () => text(parseList(value())),
    json => {
      if (rows.value.length && json === text(worth())) return
      const { read = row => row as Row, newRow } = kind()
      const list = parseList<unknown>(json).map(read)
      rows.value = (list.length || !newRow ? list : [newRow()]).map(keep)
    },
    { immediate: true }
  )

  const hand = () => change(kind().asText ? text(worth()) : worth())
  return {
    rows,
    numbers: computed(() => numbersOf(rows.value.map(({ row }) => row))),
    /** Returns the first fault of the rows that the user can edit. One that is still as it was added has none. */
    fault(): string | undefined {
      const { columns, fault, isLocked } = kind()
      const faults = rows.value
        .map(({ row }) => row)
        .filter(row => isTouched(row) && !isLocked?.(row))
        .flatMap(row => [...columns.map(column => limitsOf(column) && numberFault(row[column.code], limitsOf(column))), fault?.(row)])
      return faults.find(Boolean)
    },
    /** Whether the user has filled in a row that the value leaves out. */
    isIncomplete: () => rows.value.some(({ row }) => isTouched(row) && kind().counts?.(row) === false),
    edit(kept: Kept, changed: Row): void {
      const row = { ...kept.row, ...changed }
      const [code = ''] = Object.keys(changed)
      kept.row = { ...row, ...kind().follow?.(row, code) }
      hand()
    },
    /** The new row joins the value with its first change. */
    add(): void {
      rows.value.push(keep(kind().newRow?.() ?? {}))
    },
    remove(kept: Kept): void {
      rows.value = rows.value.filter(other => other.key !== kept.key)
      hand()
    }
  }
}
