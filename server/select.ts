/** Applies the filter, sort order and pagination of a request. */
import type { RequestContext } from './area'
import type { FieldReaders } from './fields'
import { condition } from './filter'
import { throwHttpError } from './httpError'
import { ordering, page } from './order'
import type { Row } from './rows'

function toCount(text: string | undefined): number | undefined {
  if (!text) return undefined
  const value = Number(text.split(',').at(-1))
  return Number.isInteger(value) && value >= 0 ? value : throwHttpError('分页参数有误')
}

export interface Selection<T> {
  /** The requested page. Computed on access: for a long list, this is much cheaper than `matching`. */
  readonly shown: T[]
  readonly matching: T[]
}

/** Selects the rows that a request asks for. `readers` has the computed fields that its filter and sort order may use. */
export function select<T extends Row>(
  rows: readonly T[],
  { query }: RequestContext,
  readers: FieldReaders<T> = new Map(),
  usualOrder = '',
  visible?: (row: T) => boolean
): Selection<T> {
  const matchesFilter = condition(query('where') ?? '', readers)
  const passes = visible ? (row: T) => visible(row) && matchesFilter(row) : matchesFilter
  const order = query('order') || usualOrder
  // Computed fields can change while the rows stay the same, so a sort order that contains one isn't cached.
  let hasComputed = false
  const get = (name: string) => {
    const read = readers.get(name)
    if (read) hasComputed = true
    return read
  }
  const compare = ordering(order, { get })
  const [skip, take] = [toCount(query('skip')), toCount(query('take'))]
  return {
    get shown() {
      return page(rows, { passes, compare, name: hasComputed ? undefined : order, skip, take })
    },
    get matching() {
      return rows.filter(passes)
    }
  }
}
