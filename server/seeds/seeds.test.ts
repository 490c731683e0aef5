import '../testing'
import { beforeAll, expect, test } from 'vitest'
import { now } from '../clock'
import { db } from '../database'
import { seed } from '.'

interface Stored {
  entity: string
  id: string
  body: string
}
let rows: Stored[]
beforeAll(() => {
  seed()
  rows = db.all('select entity, id, body from record') as unknown as Stored[]
})

/** Every field of a record, also of those within it and in its JSON texts. */
function* fieldsOf(value: unknown, name = ''): Generator<[name: string, value: unknown]> {
  if (typeof value === 'string' && /^[[{]"?/.test(value)) yield* fieldsOf(JSON.parse(value), name)
  else if (Array.isArray(value)) for (const one of value) yield* fieldsOf(one, name)
  else if (value && typeof value === 'object') for (const [key, one] of Object.entries(value)) yield* fieldsOf(one, key)
  else yield [name, value]
}

/** IDs of what lies within a record, not in a table of its own. */
const within = /^(ID|Parent_ID|.*(Nave|Step|Task|State|PerformanceVersion)_?(Parent_)?ID)$/

test('links lead to records, and nothing has happened that lies ahead', () => {
  const known = new Set(rows.map(({ id }) => id))
  const wrong = rows.flatMap(({ entity, body }) =>
    [...fieldsOf(JSON.parse(body))].flatMap(([name, value]) => {
      const isLost = /IDs?$/.test(name) && !within.test(name) && /^[\da-f]{8}-/.test(String(value)) && !known.has(String(value))
      return isLost || (name === 'CreatedTime' && String(value) > now()) ? [`${entity}: ${name} ${value}`] : []
    })
  )
  expect(wrong).toEqual([])
})
