/** Reads records as clients get them: lists, counts and single records. */
import { type Area, isVisible, type RequestContext, type Shape, type Stored } from './area'
import type { FieldReaders, Read } from './fields'
import { throwHttpError } from './httpError'
import { relatedRecords, relationReader } from './links'
import { marks, revisionOf } from './revision'
import type { AnyRow, Row } from './rows'
import { type Selection, select } from './select'

/** Fields that any record may have, declared or not. */
const commonFields = ['ProjectInfo_ID', 'Organization_ID', 'NavToken']

/** Only the server sets these. */
export const serverFields = new Set([
  'ID',
  'CreatedTime',
  'CreatedBy',
  'CreatedUserInfo',
  'UpdatedTime',
  'UpdatedUserInfo',
  'AuditStatus',
  'IsArchive',
  'Revision',
  'BaseRevision',
  ...marks
])

/** The computed fields of an area. */
const computedReaders = ({ rules: { computed = {} } }: Area, call: RequestContext): [string, Read<AnyRow>][] =>
  Object.entries(computed).map(([name, read]) => [name, row => read(row, call)])

/** Returns readers for the fields that filters and sort orders may use. */
function readersOf(area: Stored, call: RequestContext): FieldReaders<AnyRow> {
  const { fields = {}, relations = {} } = area.rules
  const links = Object.keys(relations).flatMap(name => [name, `${name}_ID`])
  const declared = new Set([...serverFields, ...commonFields, ...Object.keys(fields), ...links].map(name => name.toLowerCase()))
  const computedFields = new Map(computedReaders(area, call).map(([name, read]) => [name.toLowerCase(), read]))
  const get = (name: string) => computedFields.get(name) ?? relationReader(area, call, name)
  return {
    get,
    knows: name => declared.has(name) || Boolean(area.rows.fieldNamed(name) ?? get(name)) || !area.rows.all().length
  }
}

/** Returns a record as clients get it: with its related records and computed fields. */
export const shown = (area: Area, call: RequestContext, row: Row): AnyRow => ({
  ...row,
  ...(area.rows && relatedRecords(area as Stored, call, row as AnyRow)),
  ...Object.fromEntries(computedReaders(area, call).map(([name, read]) => [name, read(row as AnyRow)])),
  Revision: area.rows && revisionOf(area.rows, row.ID, call.user)
})

const shapes: Record<Shape, (rows: AnyRow[], count: () => number) => unknown> = {
  array: rows => rows,
  record: ([only]) => only ?? null,
  List: (List, count) => ({ List, Count: count() }),
  data: (data, count) => ({ data, count: count() })
}

function selectRows(area: Stored, call: RequestContext): Selection<AnyRow> {
  const { visible, order } = area.rules
  return select(area.rows.all(call.scope), call, readersOf(area, call), order, visible && (row => visible(row, call)))
}

export const list = (area: Stored, call: RequestContext): AnyRow[] => selectRows(area, call).shown.map(row => shown(area, call, row))

export function answerList(area: Stored, call: RequestContext): unknown {
  const selection = selectRows(area, call)
  const rows = selection.shown.map(row => shown(area, call, row))
  return shapes[area.rules.shape ?? 'array'](rows, () => selection.matching.length)
}

export const countOf = (area: Stored, call: RequestContext): number => selectRows(area, call).matching.length

/** Returns the record with this ID. Responds with 404 if it doesn't exist or the user may not see it. */
export function visibleRecord(area: Stored, call: RequestContext, id: string): AnyRow {
  const row = area.rows.find(id.toLowerCase(), call.scope)
  return row && isVisible(area, row, call) ? row : throwHttpError('该数据不存在或已被删除', 404)
}
