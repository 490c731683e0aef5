/*
 * Checks the three-way merge of an opened, a typed and a stored record. The table runs plain
 * values and lists through `merge` without codecs, and the next tests use real codecs for single
 * links and for fields that follow another one. The remaining tests call `createMerge` and use the
 * function it returns twice: the first call stands for an attempt whose response was lost, the
 * second for the retry. The order of these calls matters, because that function remembers its last
 * attempt and the base from which the user's changes count.
 */
import { expect, test } from 'vitest'
import { noGuid } from '@/utils/where'
import { type Fields, link } from './codecs'
import { contract } from './contract'
import { inspection } from './inspection'
import { createMerge, merge } from './merge'

const file = (name: string) => ({ FileID: name, FileName: name })
const person = (name: string) => ({ UserID: name, UserName: name })
const picked = (name: string) => ({ ...person(name), Avatar: name })
/**
 * `more` holds what only one version has, such as the `Day` that another user has filled in or the
 * `Sort` that comes with the stored row.
 */
const row = (ID: string, Title: string, more?: object) => ({ ID, Title, ...more })
/**
 * These rows have no ID, so they are matched by shared values. Steel and cement share only the
 * unit, one value of four, which is below the required half.
 */
const steel = { Name: '螺纹钢', Specification: 'HRB400', SinglePrice: 3850, Unit: '吨' }
const cement = { Name: '水泥', Specification: 'P.O 42.5', SinglePrice: 480, Unit: '吨' }
const sand = { Name: '砂', Specification: '中砂', SinglePrice: 90, Unit: '吨' }
/**
 * Shares three values of four with `sand`, so it counts as the same row with another
 * specification. A price that the user changed to 95 therefore ends up in this row.
 */
const fineSand = { ...sand, Specification: '细砂' }

/** The opened record, this user's input, the version that another user has saved, and the merged result. */
const merges: [string, opened: unknown, typed: unknown, stored: unknown, merged: unknown][] = [
  ['a value that only this user changed', 'a', 'b', 'a', 'b'],
  ['a value that only the other user changed', 'a', 'a', 'c', 'c'],
  ['a value that both changed', 'a', 'b', 'c', 'b'],
  ['files that both added', [file('1')], [file('1'), file('2')], [file('1'), file('3')], [file('1'), file('3'), file('2')]],
  [
    'people that one user removed and the other added',
    ['1', '2'].map(person),
    [person('2')],
    ['1', '2', '3'].map(person),
    ['2', '3'].map(person)
  ],
  ['a list that only the other user has filled in, and that the form submits as text', [], '[]', [file('1')], [file('1')]],
  ['lines that the form submits as text', ['a', 'b'], '["a","b!"]', ['b', 'c'], ['b!', 'c']],
  ['the first lines of both users, which the form submits as text', undefined, '["a"]', ['b'], ['b', 'a']],
  [
    'people as the picker has returned them, of whom the other user has removed one',
    ['1', '2'].map(person),
    ['1', '2', '3'].map(picked),
    [person('2')],
    ['2', '3'].map(picked)
  ],
  ['the same person, added by both', [], [person('1')], [person('1')], [person('1')]],
  ['words that both added', ['a'], ['a', 'b'], ['c', 'a'], ['c', 'a', 'b']],
  [
    'a row in which both changed different fields',
    [row('1', 'a')],
    [row('1', 'b')],
    [row('1', 'a', { Day: 5 })],
    [row('1', 'b', { Day: 5 })]
  ],
  [
    'a row that this user removed and the other changed',
    [row('1', 'a'), row('2', 'b')],
    [row('2', 'b')],
    [row('1', 'c'), row('2', 'd')],
    [row('1', 'c'), row('2', 'd')]
  ],
  [
    'a new row in the middle, and one at the end',
    [row('1', 'a'), row('2', 'b')],
    [row('1', 'a'), row(noGuid, 'x'), row('2', 'b')],
    [row('1', 'a'), row('2', 'b'), row('3', 'c')],
    [row('1', 'a'), row(noGuid, 'x'), row('2', 'b'), row('3', 'c')]
  ],
  [
    'rows that this user has put into another order',
    [row('1', 'a'), row('2', 'b')],
    [row('2', 'b'), row('1', 'a')],
    [row('1', 'a'), row('2', 'b'), row('3', 'c')],
    [row('2', 'b'), row('1', 'a'), row('3', 'c')]
  ],
  [
    'rows without IDs: one changed, one added',
    [{ Time: '9' }, { Time: '10' }],
    [{ Time: '9' }, { Time: '11' }],
    [{ Time: '8' }, { Time: '9' }, { Time: '10' }],
    [{ Time: '8' }, { Time: '9' }, { Time: '11' }]
  ],
  [
    'rows without IDs: one changed below one that the other user has removed',
    [steel, cement, sand],
    [steel, cement, { ...sand, SinglePrice: 95 }],
    [steel, fineSand],
    [steel, { ...fineSand, SinglePrice: 95 }]
  ],
  [
    'a changed row without an ID that the other user has removed',
    [steel, cement, sand],
    [steel, { ...cement, SinglePrice: 500 }, sand],
    [steel, fineSand],
    [steel, { ...cement, SinglePrice: 500 }, fineSand]
  ],
  [
    'a changed row without an ID that the other user has replaced by another one',
    [cement],
    [{ ...cement, SinglePrice: 500 }],
    [steel],
    [steel, { ...cement, SinglePrice: 500 }]
  ],
  ['a changed row that the other user has removed: it is added again', [row('1', 'a')], [row('1', 'b')], [], [{ Title: 'b' }]],
  ['lines of text that each user has corrected', ['a', 'b'], ['a!', 'b'], ['a', 'b!'], ['a!', 'b!']],
  [
    'lists inside an object',
    { Name: 'x', Items: [row('1', 'a'), row('2', 'b')] },
    { Name: 'x', Items: [row('1', 'c'), row('2', 'b')] },
    { Name: 'x', Items: [row('1', 'a'), row('2', 'd')] },
    { Name: 'x', Items: [row('1', 'c'), row('2', 'd')] }
  ],
  ['a person whom both replaced', person('1'), { ...person('2'), UserID: '' }, person('3'), { ...person('2'), UserID: '' }]
]
// The empty `fields` leave each value without a codec, so the result depends only on the shapes
// and contents of the three versions.
test.each(merges)('merges %s', (_, opened, typed, stored, merged) => {
  expect(merge({}, { it: opened }, { it: typed }, { it: stored })).toEqual({ it: merged })
})

// Both users have replaced the link. Merged entry by entry, the list could keep both replacements,
// so a single link has to be returned whole, before its entries are matched.
test('a field for a single linked record never gets two', () => {
  const [a, b, c] = ['a', 'b', 'c'].map(valueCode => [{ valueCode, valueName: '' }])
  expect(merge({ it: link } as Fields, { it: a }, { it: b }, { it: c })).toEqual({ it: b })
})

const { fields } = contract
const instalment = (ID: string, PlanAmount: number, more?: object) => ({ ID, PlanAmount, ...more })
/**
 * The instalments follow `PaymentType`. `merge` therefore takes both from the same version as soon
 * as the type differs in one of them.
 */
const plan = (PaymentType: number, ...instalments: object[]) => ({ PaymentType, ProjectContractPayRecord: instalments })

test('a payment type and its instalments are one value once a user has changed the type', () => {
  const opened = plan(1, instalment('1', 600), instalment('2', 400))
  const atOnce = plan(0, instalment('1', 1000))
  const halves = plan(1, instalment('1', 500), instalment('2', 500))
  // The user has only changed the amounts, but the stored type went from 1 to 0. Merged
  // separately, type 0 would stand beside two instalments of 500, so the typed type 1 returns with
  // them.
  expect(merge(fields, opened, halves, atOnce)).toEqual(halves)
  expect(merge(fields, opened, atOnce, halves)).toEqual(atOnce)
  // The form has calculated the shares, so the user hasn't changed the instalments.
  const shown = plan(1, instalment('1', 600, { Ratio: 60 }), instalment('2', 400, { Ratio: 40 }))
  // The added ratios don't count as a change, so no field of the group is typed and the whole
  // group comes from the stored version.
  expect(merge(fields, opened, shown, atOnce)).toEqual(atOnce)
})

test('the hazard and the type of an inspection are one value with its point', () => {
  // Without a hazard the list is empty, rather than holding a link with an empty code.
  const at = (point: string, hazard: string, InspectionType: string) => ({
    ProjectInspectionPoint: [{ valueCode: point, valueName: '' }],
    ProjectHazardSource: hazard ? [{ valueCode: hazard, valueName: '' }] : [],
    InspectionType
  })
  const opened = at('1', 'a', '危险巡检')
  const [otherPoint, otherHazard] = [at('2', '', ''), at('1', 'b', '危险巡检')]
  // The user changed the hazard from a to b while the stored point went from 1 to 2. Hazard b
  // belongs to point 1, so the typed point wins too, although the user never touched it.
  expect(merge(inspection.fields, opened, otherHazard, otherPoint)).toEqual(otherHazard)
  expect(merge(inspection.fields, opened, opened, otherPoint)).toEqual(otherPoint)
})

test('a new row is recognised after a lost response, although the server doesn’t store what follows from other values', () => {
  const opened = plan(1, instalment('1', 600), instalment('2', 400))
  const attempt = plan(1, instalment('1', 600, { Ratio: 60 }), instalment('2', 300, { Ratio: 30 }), instalment('', 100, { Ratio: 10 }))
  const stored = plan(1, instalment('1', 600), instalment('2', 300), instalment('3', 100, { Issue: 3, AuditStatus: 0 }))
  const retry = (typed: object) => {
    const merged = createMerge(fields, opened)
    // The result is dropped. The call only makes `merged` remember the attempt, which the next
    // call compares with what is stored.
    merged(attempt, opened)
    const { values, restored } = merged({ ...typed }, stored)
    expect(restored).toEqual([])
    return values
  }
  // The third row is recognised by its amount of 100, although its ratio isn't stored and its ID,
  // `Issue` and `AuditStatus` are new.
  expect(retry(attempt)).toEqual(stored)
  const [first, second, third] = attempt.ProjectContractPayRecord
  // The user takes back the attempt: 300 becomes 400 again and the third row goes. Compared with
  // the opened record, 400 would be no change and the stored third row would look like another
  // user's. `toMatchObject` tolerates the ratios that remain in the typed rows.
  expect(retry(plan(1, { ...first }, { ...second, PlanAmount: 400 }))).toMatchObject(plan(1, instalment('1', 600), instalment('2', 400)))
  const later = { DueDate: '2027-05-01' }
  // The form still has no ID for the third row. The ID 3 comes from the stored row, while the new
  // due date is kept as an edit of it.
  expect(retry(plan(1, { ...first }, { ...second }, { ...third, ...later }))).toMatchObject(
    plan(1, instalment('1', 600), instalment('2', 300), instalment('3', 100, later))
  )
})

test('a removed row that another user has changed is reported once', () => {
  const merged = createMerge({}, { it: [row('1', 'a'), row('2', 'b')] })
  // Row 1 is stored as it was opened, so its removal stands. The other user's edit of row 2
  // restores nothing.
  expect(merged({ it: [row('2', 'b')] }, { it: [row('1', 'a'), row('2', 'c')] }).restored).toEqual([])
  // Now row 1 has been edited and stays. The first attempt mustn't count as stored here: its list
  // would become the base, row 1 would look like an addition, and the user wouldn't be told.
  expect(merged({ it: [row('2', 'b')] }, { it: [row('1', 'c'), row('2', 'b')] }).restored).toEqual(['it'])
})

test('a retry after a lost response adds no row twice, even if the user has changed the row since', () => {
  const saved = { it: [row('1', 'a'), row('2', 'new', { Sort: 2 })], name: 'typed' }
  // Builds a new merge for each expectation, because every call moves the base and the remembered
  // attempt.
  const attempt = () => {
    const merged = createMerge({}, { it: [row('1', 'a')], name: 'opened' })
    merged({ it: [row('1', 'a'), row(noGuid, 'new')], name: 'typed' }, { it: [row('1', 'a')], name: 'opened' })
    return (...versions: Parameters<typeof merged>) => merged(...versions).values
  }
  expect(attempt()({ it: [row('1', 'a'), row(noGuid, 'new')], name: 'typed' }, saved)).toEqual(saved)
  // The base is now the stored attempt. So "newer" edits row 2 instead of adding a third row, and
  // changing the name back to "opened" counts as a change.
  expect(attempt()({ it: [row('1', 'a'), row(noGuid, 'newer')], name: 'opened' }, saved)).toEqual({
    it: [row('1', 'a'), row('2', 'newer', { Sort: 2 })],
    name: 'opened'
  })
  // Row 2 is part of the base, so its absence is a removal. Otherwise it would be kept as another
  // user's new row.
  expect(attempt()({ it: [row('1', 'a')], name: 'typed' }, saved)).toEqual({ it: [row('1', 'a')], name: 'typed' })
  // The attempt never reached the server.
  expect(attempt()({ it: [row('1', 'a'), row(noGuid, 'newer')] }, { it: [row('1', 'a')] })).toEqual({
    it: [row('1', 'a'), row(noGuid, 'newer')]
  })
})

test('a retry after a lost response doesn’t repeat a row without an ID whose other half another user has changed meanwhile', () => {
  const [start, end] = [
    { Time: '09:00', Status: '开场' },
    { Time: '10:00', Status: '总结' }
  ]
  const merged = createMerge({}, { it: [start, end] })
  const typed = { it: [{ ...start, Time: '09:30' }, end] }
  expect(merged(typed, { it: [start, end] }).values).toEqual(typed)
  // This row shares nothing with the opened one, but its time, half of its values, with the
  // attempt. `withStored` therefore puts the attempted row into the base, and only the status
  // counts as the other user's change. Otherwise the typed row would be added beside it.
  const stored = { it: [{ Time: '09:30', Status: '签到' }, end] }
  expect(merged(typed, stored).values).toEqual(stored)
})

test('a retry after a lost response keeps the order into which another user has put the new row meanwhile', () => {
  const [first, second] = [row('1', 'a'), row('2', 'b')]
  const merged = createMerge({}, { it: [first, second] })
  const typed = { it: [row(noGuid, 'new'), first, second] }
  expect(merged(typed, { it: [first, second] }).values).toEqual(typed)
  // The base holds the new row at the front, where the attempt put it, so the user's order counts
  // as unchanged. With the new row at its end, the typed order would look like a reordering and
  // override the stored one.
  const reordered = { it: [second, first, row('3', 'new')] }
  expect(merged(typed, reordered).values).toEqual(reordered)
})

// With "b" the retry repeats the attempt; with "c" the user has edited the row once more.
test.each(['b', 'c'])('a removed row that was added again for its edit isn’t added twice if the retry contains %s', Title => {
  const merged = createMerge({}, { it: [row('1', 'a')] })
  // The edit outweighs the other user's removal. The row loses its old ID, so that it is sent as a
  // new one.
  expect(merged({ it: [row('1', 'b')] }, { it: [] }).values).toEqual({ it: [{ Title: 'b' }] })
  // The form still holds ID 1, but the row is stored under 2. For "c" it is recognised by the
  // earlier title "b", which is why `matchEntries` also compares the opened version of a row that
  // is added again.
  expect(merged({ it: [row('1', Title)] }, { it: [row('2', 'b')] }).values).toEqual({ it: [row('2', Title)] })
})
