import { expect, test } from 'vitest'
import { areaData } from './areas'
import { linkedColumns, streetOf, usual, valuesOf } from './columns'

const xiamen = [350_000, 350_200, 350_203]

test.each<[string | null, string, number[], string]>([
  ['福建省,厦门市,思明区', ',', xiamen, ''],
  ['福建省-厦门市-思明区-软件园二期12-3号', '-', xiamen, '软件园二期12-3号'],
  ['福建省,厦门市,已撤销的区', ',', xiamen.slice(0, 2), ''],
  ['福建省,厦门市', '-', [], ''],
  ['', ',', [], ''],
  [null, ',', [], '']
])('the wheels stand where a stored area says, as far as it is known, and the street stays: %s', (text, mark, values, street) => {
  expect(valuesOf(areaData, text, mark)).toEqual(values)
  expect(streetOf(text, mark, 3)).toBe(street)
})

test('each column lists what lies under the choice before it, and none when there is nothing', () => {
  const materials = [
    { label: '混凝土', value: 1, children: [{ label: 'C30', value: 11 }] },
    { label: '其他', value: 2 }
  ]
  const labels = (chosen: number[]) => linkedColumns(materials, chosen, 2, usual).map(column => column.map(({ label }) => label))
  expect(labels([])).toEqual([['混凝土', '其他'], ['C30']])
  expect(labels([2, 11])).toEqual([['混凝土', '其他'], []])
})
