/** Actual measurements of what was built: what a measurement checks comes from the organisation's templates. */
import { flag, number } from '@/entities/codecs'
import { checkItem, judged, measurement } from '@/entities/measurement'
import { area, type RequestContext } from '../../area'
import { newRecord, select } from '../../generic'
import { groupBy } from '../../groupBy'
import { throwHttpError } from '../../httpError'
import { projects } from '../../people'
import { type AnyRow, type Row, table } from '../../rows'

interface Item extends Row {
  Name?: string
  ProjectActualMeasurement_ID?: string
  OrzActualMeasurement_ID?: string
  ValueType?: number
  MinValue?: number
  MaxValue?: number
  StandardValue?: number
}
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

const itemsOf = (ID: string, scope: string): Item[] =>
  items.all(scope).filter(({ ProjectActualMeasurement_ID }) => ProjectActualMeasurement_ID === ID)
/** Judged anew each time: the design value may have been corrected since. */
const judge = (reading: Reading, item: Item): Reading => judged(reading, item)
const readingsOf = (item: Item, scope: string): Reading[] =>
  readings
    .all(scope)
    .filter(({ ProjectActualMeasurementItem_ID }) => ProjectActualMeasurementItem_ID === item.ID)
    .map(reading => judge(reading, item))
/** How much of what was read passes, from 0 to 1. */
const rateOf = (checked: readonly Item[], scope: string): number => {
  const read = checked.flatMap(item => readingsOf(item, scope))
  return read.length ? read.filter(({ IsQualified }) => IsQualified).length / read.length : 0
}

/** Chosen templates become check items; a chosen group stands for nothing by itself. */
function addItems(ProjectActualMeasurement_ID: string, call: RequestContext): void {
  const { ActualMeasurementItems: chosen } = call.sent as { ActualMeasurementItems?: unknown }
  const known = new Set(itemsOf(ProjectActualMeasurement_ID, call.scope).map(item => item.OrzActualMeasurement_ID))
  for (const id of new Set(Array.isArray(chosen) ? chosen.map(String) : [])) {
    const template = templates.find(id, projects.scopeOf(call.scope) ?? '')
    if (!template || known.has(id) || templates.all().some(({ Parent_ID }) => Parent_ID === id)) continue
    const { Name, Specification, CheckCriteria, ValueType, MinValue, MaxValue, StandardValue } = template
    items.insert(call.scope, {
      ...{ Name, Specification, CheckCriteria, ValueType, MinValue, MaxValue, StandardValue },
      ...{ ProjectActualMeasurement_ID, OrzActualMeasurement_ID: id },
      ...newRecord(call)
    } as Item)
  }
}

function removeItem(item: Item, scope: string): void {
  for (const { ID } of readingsOf(item, scope)) readings.remove(ID)
  items.remove(item.ID)
}

/** The part of the works that an item belongs to: the group of its template. */
const worksOf = ({ OrzActualMeasurement_ID }: Item): string =>
  String(templates.find(String(templates.find(OrzActualMeasurement_ID)?.Parent_ID))?.Name ?? '')

/** For each part of the works when it was checked last, and how much of each check passes. */
const report = (records: readonly AnyRow[], scope: string) =>
  groupBy(
    records.flatMap(({ ID }) => itemsOf(ID, scope)),
    worksOf
  ).map(([Key, checked]) => {
    const dates = checked.map(item => String(measurements.find(item.ProjectActualMeasurement_ID)?.CheckDateTime ?? ''))
    const rates = groupBy(checked, ({ Name }) => Name).map(([name, same]) => [name, rateOf(same, scope)])
    return { Key, Value: { 检查时间: dates.toSorted().at(-1), ...Object.fromEntries(rates) } }
  })

const grouped = (records: readonly AnyRow[], [field, ...below]: string[], scope: string): unknown[] =>
  field
    ? groupBy(records, record => record[field]).map(([Key, same]) => ({ Key, Value: grouped(same, below, scope) }))
    : report(records, scope)

export default [
  area(measurements, {
    fields: measurement.fields,
    computed: { PassRate: ({ ID }, { scope }) => rateOf(itemsOf(ID, scope), scope) },
    actions: {
      POST: ({ create, ...call }) => {
        const record = create()
        addItems(record.ID, call as RequestContext)
        return record
      },
      'POST {ID}/AddCheckItems': ({ record, ...call }) => {
        addItems(record.ID, call as unknown as RequestContext)
        return record
      },
      'DELETE {ID}': ({ record, scope }) => {
        for (const item of itemsOf(record.ID, scope)) removeItem(item, scope)
        measurements.remove(record.ID)
        return record
      },
      'GET GetGroupReport': ({ scope, query, ...call }) => {
        const records = select(measurements.all(scope), { scope, query, ...call } as RequestContext).matching
        const fields = (query('fields') ?? '').split(',').filter(Boolean)
        const all = records.flatMap(({ ID }) => itemsOf(ID, scope))
        return { TotalAverage: rateOf(all, scope), Data: grouped(records, fields, scope) }
      }
    }
  }),
  area(items, {
    fields: checkItem.fields,
    computed: {
      ProjectActualMeasurementRecoreds: (item, { scope }) => readingsOf(item, scope).toReversed(),
      CheckTotal: (item, { scope }) => readingsOf(item, scope).length,
      PassRate: (item, { scope }) => rateOf([item], scope)
    },
    /** Values that were measured against a design value mean nothing without it, and the other way round. */
    beforeSave(item, { scope }, old) {
      if (old && Boolean(old.StandardValue) !== Boolean(item.StandardValue)) {
        for (const { ID } of readingsOf(item, scope)) readings.remove(ID)
      }
      return undefined
    },
    actions: {
      'DELETE {ID}': ({ record, scope }) => {
        removeItem(record, scope)
        return record
      }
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
    /** Whether a measured value passes isn't for the phone to say. */
    beforeSave: (reading, { scope }) =>
      judge(reading, items.find(reading.ProjectActualMeasurementItem_ID, scope) ?? throwHttpError('该检查内容不存在或已被删除'))
  })
]
