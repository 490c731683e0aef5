/*
 * Checks which stored texts `persistedRef` accepts, given the type of the initial value.
 */
import { expect, test } from 'vitest'
import { persistedRef } from './storage'

// `{"0":1}` parses, but is an object where the initial value is a list.
test.each([
  ['null', { name: '' }, { name: '' }],
  ['"site"', { name: '' }, { name: '' }],
  ['{"0":1}', [], []],
  ['{"name":', { name: '' }, { name: '' }],
  ['{"name":"site"}', { name: '' }, { name: 'site' }]
])('of the stored text %s, a value of another type is replaced by the initial one', (text, start, value) => {
  localStorage.setItem('account', text)
  expect(persistedRef('account', start).value).toEqual(value)
})
