/*
 * Checks that records survive the trip between the server's format and the program's values:
 * `read` converts the raw fields, `show` turns a value into display text, and `write` converts
 * back. Fixed records pin down exact results for a real entity and a made-up one, while a broad
 * test puts each sample value into all fields of the entities exported in this folder. A final
 * table covers the display text of single codecs. The tests share only constant samples, so their
 * order doesn't matter.
 */
import { expect, test } from 'vitest'
import * as codecs from './codecs'
import { defineEntity, type Entity } from './entity'
import { sideStation } from './sideStation'

test("a record is read into values, and written back in the server's format", () => {
  const held = {
    ID: '1',
    Name: '顶板浇筑 "A&B"',
    StartTime: '2026-10-14T06:30:00',
    Supervisor: '[{"UserID":"7","UserName":"王建国","Avatar":"x"},{"ID":"8","Name":"总包"}]',
    ConstructionUnit: '商品混凝土供应组',
    Label: '["夜间"]',
    NavToken: 'kept'
  }
  const record = sideStation.read(held)
  expect(sideStation.show(record, 'Supervisor')).toBe('王建国，总包')
  expect(sideStation.show(record, 'ConstructionUnit')).toBe('商品混凝土供应组')
  expect(sideStation.show(record, 'Label')).toBe('夜间')

  const sent = sideStation.write(record)
  // The time loses its seconds and its "T". `toMatchObject` ignores the other fields that `write`
  // returns.
  expect(sent).toMatchObject({ Name: held.Name, StartTime: '2026-10-14 06:30', Label: held.Label, NavToken: 'kept' })
  expect(sideStation.read(sent)).toEqual(record)

  // Text that is no date must pass both ways unchanged, or saving the record would destroy what
  // was typed.
  const typed = '三月中旬至四月初，视天气而定'
  expect(sideStation.write(sideStation.read({ StartTime: typed })).StartTime).toBe(typed)
})

test('empty form fields are written as the empty value of their codec', () => {
  // `never` fits a field of any type, so the compiler accepts an empty text even where a list
  // belongs.
  const empty = '' as never
  expect(sideStation.write({ Supervisor: empty, AnnexFile: empty, EndTime: empty })).toEqual({
    Supervisor: '[]',
    AnnexFile: '[]',
    EndTime: null
  })
})

/** Valid and invalid values that servers and forms put into fields. */
const person = { UserID: '7', UserName: '王建国' }
const option = { valueCode: '2', valueName: '夜间' }
const things: unknown[] = [
  person,
  { ID: '8', Name: '总包' },
  option,
  { FileID: 'f', FileName: '图.jpg', Suffix: '.jpg' },
  { Content: '设防护栏', type: '是' }
]
/**
 * 18 simple values, then each of the 5 things in four forms: bare, in a list, and both again as
 * JSON text, which makes 38.
 */
const found: unknown[] = [
  ...[
    null,
    undefined,
    '',
    ' ',
    'null',
    '[]',
    '[null]',
    '{',
    '总包',
    '2',
    2,
    0,
    '1,234.5',
    true,
    'true',
    '2026-10-14T06:30:00',
    ['夜间', '雨天'],
    '["夜间"]'
  ],
  ...things.flatMap(thing => [thing, [thing], JSON.stringify(thing), JSON.stringify([thing])])
]

test('no value changes if it is read twice, or written and read again', () => {
  // New entity files are covered without being listed. Test files are excluded because importing
  // them would register their tests here. `fromForm` tells entities from the other exports.
  const entities = Object.values(import.meta.glob<Record<string, unknown>>(['./*.ts', '!./*.test.ts'], { eager: true }))
    .flatMap(Object.values)
    .filter((one): one is Entity<object> => typeof one === 'object' && one !== null && 'fromForm' in one)
  const { money, share, days, named, related, codes, choice, rows, text, day } = codecs
  // These codecs come from functions that need arguments, so the filter for `all`, which keeps
  // only objects, misses them.
  const made = {
    a: money(),
    b: share(),
    c: days('End'),
    d: named('Other_ID'),
    e: related('Other_ID'),
    f: related(),
    g: codes(['无', '有'])
  }
  const more = defineEntity('Made', {
    ...made,
    h: choice(['2', '3']),
    i: rows({ UserName: text, Time: day }),
    j: rows({ valueCode: text }, 'list')
  })
  const all = defineEntity('All', Object.fromEntries(Object.entries(codecs).filter(([, one]) => typeof one === 'object')) as codecs.Fields)

  for (const { name, fields, read, write } of [...entities, more, all] as Entity<object>[]) {
    for (const value of found) {
      const record = read(Object.fromEntries(Object.keys(fields).map(key => [key, value])))
      expect(read(record), `${name} reads ${JSON.stringify(value)} twice`).toEqual(record)
      // Compares what is sent, not the records, because the first `write` may drop details such as
      // seconds. After that, nothing may change.
      expect(write(read(write(record))), `${name} sends ${JSON.stringify(value)}`).toEqual(write(record))
      expect(JSON.stringify(write(record))).not.toContain('[object')
    }
  }
})

test('a linked person, unit or record is written in the format in which the server sent it', () => {
  const { person: whole, named, related } = codecs
  const plan = defineEntity('Plan', {
    Payee: whole,
    Department: named('Department_ID'),
    Operator: named(),
    Unit: related('Unit_ID'),
    Role: related()
  })
  const held = {
    Payee: JSON.stringify(person),
    Department: '造价部',
    Department_ID: 'd',
    Operator: '李',
    Unit: { ID: 'u', Name: '总包', Phone: '1' },
    Unit_ID: 'u',
    Role: { ID: 'r', Name: '监理' }
  }
  const record = plan.read(held)
  // `defineEntity` puts the common fields first, so the last five are those of `plan`, in their
  // order.
  expect(
    Object.keys(plan.fields)
      .slice(-5)
      .map(key => plan.show(record, key as 'Payee'))
  ).toEqual(['王建国', '造价部', '李', '总包', '监理'])
  // Spreading the actual result first accepts the common fields, which `held` lacks. The fields of
  // `held` must match exactly, so `Unit` has to lose its `Phone`.
  expect(plan.write(record)).toEqual({ ...plan.write(record), ...held, Unit: { ID: 'u', Name: '总包' } })

  // A server may leave out the name of a related record.
  const nameless = { Unit: { ID: 'u' }, Unit_ID: 'u', Role: { ID: 'r' } }
  expect(plan.write(plan.read(nameless))).toMatchObject(nameless)

  // Pickers return a list, even for a single choice.
  const picked = plan.fromForm({ Payee: [], Department: [{ UserID: 'e', UserName: '工程部' }], Unit: [{ UserID: 'v', UserName: '分包' }] })
  // An empty list clears the payee. One choice sets both the name and the separate ID field: "e"
  // replaces "d", and "v" replaces "u".
  expect(plan.write({ ...record, ...picked })).toMatchObject({
    Payee: null,
    Department: '工程部',
    Department_ID: 'e',
    Unit: { ID: 'v', Name: '分包' },
    Unit_ID: 'v'
  })
})

// `percent` takes 12.5 as it is, but `share` multiplies 0.1 by 100. `days` finds its end date in
// the record passed as the second argument.
test.each([
  [codecs.money().show(1_234_567.5), '1,234,567.50'],
  [codecs.money(0).show(-1234.5), '-1,235'],
  [codecs.money().show(codecs.money().read('')), ''],
  [codecs.percent.show(12.5), '12.5%'],
  [codecs.share().show(0.1), '10%'],
  [codecs.days('End').show(codecs.days('End').read('2026-10-14T00:00:00', { End: '2026-10-20T00:00:00' })), '2026-10-14 至 2026-10-20'],
  [codecs.rows({ Time: codecs.text, Status: codecs.text }).show([{ Time: '09:00', Status: '签到' }]), '09:00 签到']
])('%s', (shown, wanted) => {
  expect(shown).toBe(wanted)
})
