/*
 * Checks the row helpers, the messages of table selection, and the filter and order texts built
 * from ticked inputs. The row tests compare plain arrays, while the filter tests put input
 * elements into the document, because those helpers receive only a group name. Two states outlive
 * a call: the dialog state, cleared before each selection, and the document body, emptied before
 * each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { dialogState } from '@/runtime/dialogs'
import { And, getCheckboxWhere, getContainsWhere, getRadioOrder, getRadioWhere } from './filters'
import { Depart, FuzzySearch, isHasUser, max, min, orderBy, remove, setChecked, TableSelect, toTree } from './lists'
import { isSelAll } from './page'

test('rows can be searched, ticked, sorted and removed', () => {
  const rows = [{ ID: '1', Name: '张工' }, { ID: '2', Name: '李工' }, { ID: '3' }]
  expect(FuzzySearch(rows, '张')).toEqual([rows[0]])
  // Row 4 arrives ticked. If earlier rows are given, a row without a counterpart among them keeps
  // its own tick, so 4 stays true; if none are given, even that tick is dropped.
  const ticks = (before?: object[]) => setChecked([...rows, { ID: '4', checked: true }], before).map(({ checked }) => checked)
  expect([ticks([{ ID: '2', checked: true }]), ticks()]).toEqual([
    [false, true, false, true],
    [false, false, false, false]
  ])
  expect([min(rows, 'ID'), max(rows, 'ID'), max([], 'ID')]).toEqual([rows[0], rows[2], undefined])
  expect([isHasUser(rows, '李工'), isHasUser(rows, '王工'), isHasUser(null, '李工')]).toEqual([true, false, false])
  const dated = [{ End: '2024-05' }, { End: null }, { End: '2024-03' }, {}, { End: '2024-04' }]
  expect(orderBy(dated, 'End').map(row => row.End ?? '')).toEqual(['', '', '2024-03', '2024-04', '2024-05'])
  const twice = ['a', 'b', 'a']
  remove(twice, 'a')
  // The value isn't in the list, so `indexOf` returns −1; without the check in `remove`,
  // `splice(-1, 1)` would take the last entry.
  remove(twice, 'c')
  expect(twice).toEqual(['b', 'a'])
})

test('rows are arranged as a tree', () => {
  // The child b precedes its parent a, so the result can't depend on the order of the input.
  const departs = [{ ID: 'b', Parent: { ID: 'a' } }, { ID: 'a' }, { ID: 'c' }, { ID: 'd', Parent: { ID: 'b' } }]
  const [tower] = toTree(departs)
  expect(tower?.Children[0]?.Children.map(({ ID }) => ID)).toEqual(['d'])
  expect(Depart(departs).map(({ ID }) => ID)).toEqual(['a', 'b', 'd', 'c'])
})

test('a table shows a message if no row or too many are ticked, unless the page shows its own', () => {
  const ticked = (count: number) => Array.from({ length: 2 }, (_, place) => ({ ID: String(place), checked: place < count }))
  const said = (choose: () => unknown) => {
    // Clears the previous message; otherwise a silent call would seem to have reported the text of
    // the call before it.
    Object.assign(dialogState, { message: undefined })
    return [choose(), dialogState.message?.text]
  }
  expect(said(() => TableSelect.one(ticked(0)))).toEqual([undefined, '没有选中项'])
  expect(said(() => TableSelect.one(ticked(2)))).toEqual([undefined, '只能选择一条'])
  expect(said(() => TableSelect.one(ticked(2), false))).toEqual([undefined, undefined])
  expect(said(() => TableSelect.one(ticked(1)))).toEqual([{ ID: '0', checked: true }, undefined])
  expect(said(() => TableSelect.more(ticked(0), true, '请选择图纸'))).toEqual([undefined, '请选择图纸'])
})

const addInputs = (type: string, name: string, ...values: [value: string, checked: boolean][]) => {
  for (const [value, checked] of values)
    document.body.append(Object.assign(document.createElement('input'), { type, name, value, checked }))
}
beforeEach(() => document.body.replaceChildren())

test('filters contain all ticked values, and quotes in values are escaped', () => {
  addInputs('checkbox', 'kind', ['a"b', true], ['null', true], ['3', true], ['4', false])
  expect(String(getContainsWhere('kind', 'Type'))).toBe(String.raw`Type.Contains("a\"b") Or Type=null Or Type.Contains("3")`)
  expect(String(getCheckboxWhere('kind', 'Type'))).toBe('Type=null Or Type=3')
  expect(getCheckboxWhere('other', 'Type')).toBeUndefined()
  // The empty condition is skipped, and the others get parentheses because And binds more tightly
  // than Or.
  expect(String(And('a=1 Or b=2', '', getCheckboxWhere('kind', 'Type')))).toBe('1=1 And (a=1 Or b=2) And (Type=null Or Type=3)')
  // Three of four boxes are ticked in the first group; the second has no boxes, and zero of zero
  // counts as all.
  expect(['kind', 'other'].map(isSelAll)).toEqual([false, true])
})

test('the selected radio button determines the filter and the sort order', () => {
  addInputs('radio', 'state', ['', false], ['AuditStatus=3', true])
  addInputs('radio', 'order', ['', true])
  expect([getRadioWhere('state'), getRadioWhere('order')].map(String)).toEqual(['AuditStatus=3', 'undefined'])
  expect([getRadioOrder('state'), getRadioOrder('order', 'Sort asc')]).toEqual(['AuditStatus=3', 'Sort asc'])
})
