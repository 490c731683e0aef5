import { expect, test } from 'vitest'
import { noGuid } from '@/utils/where'
import { type Fields, link } from './codecs'
import { createMerge, merge } from './merge'

const file = (name: string) => ({ FileID: name, FileName: name })
const person = (name: string) => ({ UserID: name, UserName: name })
const row = (ID: string, Title: string, more?: object) => ({ ID, Title, ...more })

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
    [row('2', 'd')]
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
  ]
]
test.each(merges)('merges %s', (_, opened, typed, stored, merged) => {
  expect(merge({}, { it: opened }, { it: typed }, { it: stored })).toEqual({ it: merged })
})

test('a field for a single linked record never gets two', () => {
  const [a, b, c] = ['a', 'b', 'c'].map(valueCode => [{ valueCode, valueName: '' }])
  expect(merge({ it: link } as Fields, { it: a }, { it: b }, { it: c })).toEqual({ it: b })
})

test('a retry after a lost response adds no row twice, even if the user has changed the row since', () => {
  const saved = { it: [row('1', 'a'), row('2', 'new', { Sort: 2 })], name: 'typed' }
  const attempt = () => {
    const merged = createMerge({}, { it: [row('1', 'a')], name: 'opened' })
    merged({ it: [row('1', 'a'), row(noGuid, 'new')], name: 'typed' }, { it: [row('1', 'a')], name: 'opened' })
    return merged
  }
  expect(attempt()({ it: [row('1', 'a'), row(noGuid, 'new')], name: 'typed' }, saved)).toEqual(saved)
  expect(attempt()({ it: [row('1', 'a'), row(noGuid, 'newer')], name: 'opened' }, saved)).toEqual({
    it: [row('1', 'a'), row('2', 'newer', { Sort: 2 })],
    name: 'opened'
  })
  expect(attempt()({ it: [row('1', 'a')], name: 'typed' }, saved)).toEqual({ it: [row('1', 'a')], name: 'typed' })
  // The attempt never reached the server.
  expect(attempt()({ it: [row('1', 'a'), row(noGuid, 'newer')] }, { it: [row('1', 'a')] })).toEqual({
    it: [row('1', 'a'), row(noGuid, 'newer')]
  })
})
