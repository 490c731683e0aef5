/**
 * Records that stand in an order of the user's own. New ones come at the end of the numbers; moving shares out the same
 * numbers anew.
 */
import type { Rules } from './area'
import { throwHttpError } from './httpError'
import type { Row, Table } from './rows'
import { throwChanged } from './seenState'

export interface Branch extends Row {
  /** In a tree, the record above. */
  Parent_ID?: string | null
}

export interface Ordered extends Branch {
  Sort: number
  /** The menu entry under which it stands. */
  NavToken?: string
}

export interface ManualOrder<T extends Ordered> {
  rules: Pick<Rules<T>, 'order' | 'beforeSave'>
  /** Past the neighbour that the user saw beside it, as filtered lists hide some. Without `seen`, it moves one place. */
  move(record: T, isUp: boolean, seen?: string): T
  /** Up to the level of its parent, right behind that. */
  raise(record: T): T
  /** Below the neighbour before it, as the last there. */
  lower(record: T): T
}

/** The record above. One that is missing, or lies below the record itself, is refused: nobody would ever find the record again. */
export function parentOf<T extends Branch>(rows: Table<T>, { ID, Parent_ID }: T, scope: string): T | undefined {
  if (!Parent_ID) return undefined
  const parent = rows.find(Parent_ID, scope) ?? throwHttpError('所选上级不存在或已被删除')
  for (let above: T | undefined = parent; above; above = rows.find(above.Parent_ID ?? '', scope)) {
    if (above.ID === ID) throwHttpError('不能移动到自身或其下级中')
  }
  return parent
}

/** Neighbours are alike in some fields. With `newestFirst` lists begin with the highest number. */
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
  const under = (record: T, parent: string | null): T => rows.update(record.ID, { Parent_ID: parent } as Partial<T>)

  return {
    rules: {
      order: newestFirst ? 'Sort desc' : 'Sort',
      beforeSave(record, { scope }, old) {
        parentOf(rows, record, scope)
        return old ? undefined : ({ Sort: Math.max(0, ...rows.all(scope).map(({ Sort }) => Sort)) + 1 } as Partial<T>)
      }
    },
    move(record, isUp, seen) {
      const now = placeOf(record)
      const place = seen ? neighbours(record).findIndex(({ ID }) => ID === seen) : now + (isUp ? -1 : 1)
      if (seen && (place < 0 || place < now !== isUp)) throwChanged()
      if (place < 0) throwHttpError('第一条数据，无法上移！')
      if (place >= neighbours(record).length) throwHttpError('最后一条数据，无法下移！')
      return put(record, place)
    },
    raise(record) {
      const parent = rows.find(record.Parent_ID ?? '') ?? throwHttpError('已是最高级，无法升级！')
      const place = placeOf(parent) + 1
      return put(under(record, parent.Parent_ID ?? null), place)
    },
    lower(record) {
      const before = neighbours(record)[placeOf(record) - 1] ?? throwHttpError('第一条数据，无法降级！')
      const lowered = under(record, before.ID)
      return put(lowered, neighbours(lowered).length)
    }
  }
}
