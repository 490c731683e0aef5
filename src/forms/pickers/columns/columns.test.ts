/*
 * Checks how stored labels become a picker's selection: an address is split into labels, the
 * labels are looked up level by level, and the values found decide what each dependent column
 * lists.
 */
import { expect, test } from 'vitest'
import { areaData } from './areas'
import { defaultNames, linkedColumns, splitAddress, valuesOf, withStored } from './columns'

const xiamen = [350_000, 350_200, 350_203]

// The lookup stops at the first unknown label, so an abolished district leaves two values. With
// the wrong separator the whole text is one label, which matches nothing.
test.each<[string | null, string, number[], string]>([
  ['福建省,厦门市,思明区', ',', xiamen, ''],
  ['福建省-厦门市-思明区-软件园二期12-3号', '-', xiamen, '软件园二期12-3号'],
  ['福建省,厦门市,已撤销的区', ',', xiamen.slice(0, 2), ''],
  ['福建省,厦门市', '-', [], ''],
  ['', ',', [], ''],
  [null, ',', [], '']
])('the picker selects the known parts of a stored address, and keeps the street: %s', (text, mark, values, street) => {
  const address = splitAddress(text, mark, 3)
  expect(valuesOf(areaData, address.labels)).toEqual(values)
  expect(address.street).toBe(street)
})

test('a stored value that is no longer offered stays selected until the user changes it', () => {
  const address = ['福建省', '厦门市', '市辖区']
  const areas = withStored(areaData, address)
  const columns = linkedColumns(areas, valuesOf(areas, address), 3, defaultNames)
  // 市辖区 is put first in its own column with an empty value, while known labels keep their place.
  expect(columns.map(([first]) => first?.label)).toEqual(['北京市', '福州市', '市辖区'])
  expect(valuesOf(areas, address)).toEqual([350_000, 350_200, ''])
  expect(withStored(areaData, [''])).toBe(areaData)
  expect(withStored([{ label: '公开招标', value: 0 }], ['议标']).map(({ label }) => label)).toEqual(['议标', '公开招标'])
})

test('each column lists the children of the previous selection', () => {
  const materials = [
    { label: '混凝土', value: 1, children: [{ label: 'C30', value: 11 }] },
    { label: '其他', value: 2 }
  ]
  const labels = (chosen: number[]) => linkedColumns(materials, chosen, 2, defaultNames).map(column => column.map(({ label }) => label))
  // Without a selection, the first entry 混凝土 supplies the second column.
  expect(labels([])).toEqual([['混凝土', '其他'], ['C30']])
  expect(labels([2, 11])).toEqual([['混凝土', '其他'], []])
})
