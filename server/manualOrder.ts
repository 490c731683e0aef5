/**
 * Lists in an order that the users define. `Sort` numbers the records: a new record gets the highest number, and a move redistributes the
 * existing numbers.
 */
import type { Rules } from './area'
import { throwHttpError } from './httpError'
import type { Row, Table } from './rows'
import { throwChanged } from './seenState'

export interface Branch extends Row {
  /** In a tree, the ID of the parent record. */
  Parent_ID?: string | null
}

export interface Ordered extends Branch {
  Sort: number
  /** The token of the menu entry that contains the record. */
  NavToken?: string
}

interface ManualOrder<T extends Ordered> {
  rules: Pick<Rules<T>, 'order' | 'beforeSave'>
  /**
   * Moves a record past the neighbour with the ID `seen`, since a filtered list hides some records. Without `seen`, it moves by one
   * position.
   */
  move(record: T, isUp: boolean, seen?: string): T
  /** Moves a record to the level of its parent, directly after the parent. */
  raise(record: T): T
  /** Makes a record the last child of the neighbour with the ID `seen`, or of the previous record. */
  lower(record: T, seen?: string): T
}

/** Returns the parent record. Throws if it is missing or a descendant of the record, because no list would contain the record then. */
export function parentOf<T extends Branch>(rows: Table<T>, { ID, Parent_ID }: T, scope: string): T | undefined {
  if (!Parent_ID) return undefined
  const parent = rows.find(Parent_ID, scope) ?? throwHttpError('所选上级不存在或已被删除')
  for (let above: T | undefined = parent; above; above = rows.find(above.Parent_ID ?? '', scope)) {
    if (above.ID === ID) throwHttpError('不能移动到自身或其下级中')
  }
  return parent
}

/** Records with the same values in the fields `alike` are sorted together. With `newestFirst`, lists start with the highest number. */
export function manualOrder<T extends Ordered>(rows: Table<T>, alike: (keyof T)[], newestFirst = false): ManualOrder<T> {
  const bySort = newestFirst ? (a: T, b: T) => b.Sort - a.Sort : (a: T, b: T) => a.Sort - b.Sort
  const neighbours = (record: T): T[] =>
    rows
      .all(rows.scopeOf(record.ID))
      .filter(other => alike.every(field => (other[field] ?? null) === (record[field] ?? null)))
      .toSorted(bySort)
  const placeOf = (record: T): number => neighbours(record).findIndex(({ ID }) => ID === record.ID)

  function put(record: T, place: number): T {
    const all = neighbours(record)
    const arranged = all.filter(({ ID }) => ID !== record.ID).toSpliced(place, 0, record)
    const ascending = newestFirst ? arranged.toReversed() : arranged
    const numbers = all.map(({ Sort }) => Sort).toSorted((a, b) => a - b)
    let last = Number.NEGATIVE_INFINITY
    for (const [i, row] of ascending.entries()) {
      // A record from another level may have brought a number that is taken here.
      const Sort = Math.max(last + 1, numbers[i] ?? 0)
      last = Sort
      if (row.Sort !== Sort) rows.update(row.ID, { Sort } as Partial<T>)
    }
    return rows.find(record.ID) ?? record
  }
  /** Returns the place of the record above or below: the next one, or the one that the user sees there. */
  function placeBeside(record: T, isUp: boolean, seen?: string): number {
    const now = placeOf(record)
    if (!seen) return now + (isUp ? -1 : 1)
    const place = neighbours(record).findIndex(({ ID }) => ID === seen)
    return place < 0 || place < now !== isUp ? throwChanged() : place
  }
  const moveUnder = (record: T, parent: string | null): T => rows.update(record.ID, { Parent_ID: parent } as Partial<T>)

  return {
    rules: {
      order: newestFirst ? 'Sort desc' : 'Sort',
      beforeSave(record, { scope }, old) {
        parentOf(rows, record, scope)
        // An edit may be based on an older order.
        return { Sort: old?.Sort ?? Math.max(0, ...rows.all(scope).map(({ Sort }) => Sort)) + 1 } as Partial<T>
      }
    },
    move(record, isUp, seen) {
      const place = placeBeside(record, isUp, seen)
      if (place < 0) throwHttpError('第一条数据，无法上移！')
      if (place >= neighbours(record).length) throwHttpError('最后一条数据，无法下移！')
      return put(record, place)
    },
    raise(record) {
      const parent = rows.find(record.Parent_ID ?? '') ?? throwHttpError('已是最高级，无法升级！')
      const place = placeOf(parent) + 1
      return put(moveUnder(record, parent.Parent_ID ?? null), place)
    },
    lower(record, seen) {
      const before = neighbours(record)[placeBeside(record, true, seen)] ?? throwHttpError('第一条数据，无法降级！')
      const lowered = moveUnder(record, before.ID)
      return put(lowered, neighbours(lowered).length)
    }
  }
}
