/** Inspections of built work. Their items come from the organisation's templates. */
import { flag, number } from '@/entities/codecs'
import { checkItem, judged, measurement } from '@/entities/measurement'
import { area, type RequestContext } from '../../area'
import { createIndex, groupBy } from '../../groupBy'
import { throwHttpError } from '../../httpError'
import { projects } from '../../people'
import { ownRevision } from '../../revision'
import { type AnyRow, type Row, table } from '../../rows'
import { mustBeCurrent, newRecord } from '../../saving'
import { select } from '../../select'

/**
 * The limits are copied from the template when the item is created. Readings are judged against
 * this copy, not against the template.
 */
interface Item extends Row {
  Name?: string
  ProjectActualMeasurement_ID?: string
  OrzActualMeasurement_ID?: string
  ValueType?: number
  MinValue?: number
  MaxValue?: number
  StandardValue?: number
}
/**
 * The stored verdict and deviation can be out of date after the design value has changed. Take
 * readings from readingsOf, which judges them again.
 */
interface Reading extends Row {
  ProjectActualMeasurementItem_ID?: string
  IsQualified?: boolean
  Value?: number
  Deviation?: number
}

const measurements = table(measurement.name)
const items = table<Item>(checkItem.name)
const readings = table<Reading>('ProjectActualMeasurementRecored')
const templates = table('OrzActualMeasurement')

const itemsByMeasurement = createIndex<Item>(({ ProjectActualMeasurement_ID }) => ProjectActualMeasurement_ID)
const itemsOf = (ID: string, scope: string): readonly Item[] => itemsByMeasurement(items.all(scope), ID)
const readingsByItem = createIndex<Reading>(({ ProjectActualMeasurementItem_ID }) => ProjectActualMeasurementItem_ID)
/** Returns the readings of an item. Whether they pass is computed at each read, since the design value may have been corrected. */
const readingsOf = (item: Item, scope: string): Reading[] =>
  readingsByItem(readings.all(scope), item.ID).map(reading => ({ ...judged(reading, item), Revision: ownRevision(readings, reading.ID) }))
/** The share of readings that pass, from 0 to 1. */
const rateOf = (checked: readonly Item[], scope: string): number => {
  // Pools the readings of all given items, so an item with many readings weighs more than one with
  // few. With 3 of 4 and 1 of 1 passing, the rate is 4 / 5 = 0.8.
  const read = checked.flatMap(item => readingsOf(item, scope))
  // Without readings the rate is 0, not the NaN of a division by zero. Use CheckTotal to tell an
  // unchecked item from one that failed throughout.
  return read.length ? read.filter(({ IsQualified }) => IsQualified).length / read.length : 0
}

/** Creates check items from the selected templates, except groups and those that exist. Returns how many. */
function addItems(ProjectActualMeasurement_ID: string, call: RequestContext): number {
  const { ActualMeasurementItems: chosen } = (call.sent ?? {}) as { ActualMeasurementItems?: unknown }
  let count = 0
  // Compares template IDs, not names, so an item stays known even if it has been renamed.
  const known = new Set(itemsOf(ProjectActualMeasurement_ID, call.scope).map(item => item.OrzActualMeasurement_ID))
  // The set drops IDs that were sent twice; known isn't updated in the loop and wouldn't catch
  // them. Anything but an array counts as no selection.
  for (const id of new Set(Array.isArray(chosen) ? chosen.map(String) : [])) {
    // Templates belong to the organisation, so the lookup uses the scope that contains the
    // project, not the project itself.
    const template = templates.find(id, projects.scopeOf(call.scope) ?? '')
    // Nothing marks a group as such: it is a template that another one names as its parent.
    // Unknown IDs are skipped silently, like groups and known items.
    if (!template || known.has(id) || templates.all().some(({ Parent_ID }) => Parent_ID === id)) continue
    const { Name, Specification, CheckCriteria, ValueType, MinValue, MaxValue, StandardValue } = template
    items.insert(call.scope, {
      ...{ Name, Specification, CheckCriteria, ValueType, MinValue, MaxValue, StandardValue },
      ...{ ProjectActualMeasurement_ID, OrzActualMeasurement_ID: id },
      ...newRecord(call)
    } as Item)
    count++
  }
  // AddCheckItems turns 0 into an error, while the creation of an inspection accepts it.
  return count
}

/** The trade that an item belongs to: the group of its template. */
const worksOf = ({ OrzActualMeasurement_ID }: Item): string =>
  String(templates.find(String(templates.find(OrzActualMeasurement_ID)?.Parent_ID))?.Name ?? '')

/** For each trade, the date of the last inspection and the pass rate of each item. */
const report = (records: readonly AnyRow[], scope: string) =>
  groupBy(
    records.flatMap(({ ID }) => itemsOf(ID, scope)),
    worksOf
  ).map(([Key, checked]) => {
    // The dates are compared as text, which gives the right order for forms like 2026-12-30. A
    // missing date becomes an empty text and sorts first, so it is used only if no inspection of
    // the group has a date.
    const dates = checked.map(item => String(measurements.find(item.ProjectActualMeasurement_ID)?.CheckDateTime ?? ''))
    // Items of the same name from several inspections share one rate, computed from all their
    // readings together.
    const rates = groupBy(checked, ({ Name }) => Name).map(([name, same]) => [name, rateOf(same, scope)])
    return { Key, Value: { 检查时间: dates.toSorted().at(-1), ...Object.fromEntries(rates) } }
  })

/**
 * Each level takes one field off the list and groups by it; when none is left, the trades follow.
 * With the single field CheckSize, the result is one entry per size, whose Value is the report of
 * its inspections. Without fields, it is the report itself.
 */
const grouped = (records: readonly AnyRow[], [field, ...below]: string[], scope: string): unknown[] =>
  field
    ? groupBy(records, record => record[field]).map(([Key, same]) => ({ Key, Value: grouped(same, below, scope) }))
    : report(records, scope)

export default [
  area(measurements, {
    fields: measurement.fields,
    children: [[items, 'ProjectActualMeasurement_ID']],
    computed: { PassRate: ({ ID }, { scope }) => rateOf(itemsOf(ID, scope), scope) },
    actions: {
      POST: call => {
        // The record has to exist first, since its ID links the items to it. If a retry returns
        // the existing record, addItems skips the items that it already has.
        const record = call.create()
        addItems(record.ID, call)
        return record
      },
      'POST {ID}/AddCheckItems': call => (addItems(call.record.ID, call) ? call.record : throwHttpError('所选检查内容已添加过')),
      'GET GetGroupReport': call => {
        const { scope, query } = call
        const records = select(measurements.all(scope), call).matching
        // A blank name would end the grouping early and drop the fields after it, as in
        // "CheckSize,,Name".
        const fields = (query('fields') ?? '').split(',').filter(Boolean)
        const all = records.flatMap(({ ID }) => itemsOf(ID, scope))
        return { TotalAverage: rateOf(all, scope), Data: grouped(records, fields, scope) }
      }
    }
  }),
  area(items, {
    fields: checkItem.fields,
    children: [[readings, 'ProjectActualMeasurementItem_ID']],
    computed: {
      ProjectActualMeasurementRecoreds: (item, { scope }) => readingsOf(item, scope).toReversed(),
      CheckTotal: (item, { scope }) => readingsOf(item, scope).length,
      PassRate: (item, { scope }) => rateOf([item], scope)
    },
    /** Deletes the readings when the item gets its first design value or loses it, because their meaning changes. */
    beforeSave(item, call, old) {
      // Only gaining or losing the value counts. A change from 10 to 20 keeps the readings, and
      // readingsOf judges them anew; a change from 10 to null deletes them. 0 counts as no design
      // value. A new item has no old state and no readings to delete.
      if (old && Boolean(old.StandardValue) !== Boolean(item.StandardValue)) {
        // Has to run before the loop: it refuses a request based on an outdated revision, such as
        // one from before the latest reading, while nothing has been deleted yet.
        mustBeCurrent(items, old, call, call.baseRevision, true)
        for (const { ID } of readingsOf(item, call.scope)) readings.remove(ID)
      }
      return undefined
    }
  }),
  area(readings, {
    fields: { Value: number, Deviation: number, IsQualified: flag },
    actions: {
      'DELETE {ID}': ({ record }) => {
        readings.remove(record.ID)
        return record.ID
      }
    },
    /** The server decides whether a measured value passes, not the client. */
    beforeSave: (reading, { scope }) =>
      judged(reading, items.find(reading.ProjectActualMeasurementItem_ID, scope) ?? throwHttpError('该检查内容不存在或已被删除'))
  })
]
