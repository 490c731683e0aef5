/*
 * Checks how the panels group an element's properties, read the position of a clash from text, and
 * turn clash records into pins.
 */
import { expect, test } from 'vitest'
import { clashPins, clashPoint } from './clashFacts'
import { groupProperties } from './propertyGroups'

test('properties are grouped: sizes with their units first, then materials, then the others in their order', () => {
  const row = (type: string, name = '', value = '') => ({ type, name, value })
  const groups = groupProperties('7', [row('标识数据'), row('约束'), row('材质和装饰'), row('尺寸标注')])
  expect(groups.map(({ type }) => type)).toEqual(['构件信息', '尺寸标注', '材质和装饰', '约束', '标识数据'])

  // Name, raw value and expected text. 2 is padded to three decimals while 2.5 stays; a name with
  // both 高 and 面积 gets both units.
  const sizes = [
    ['长度', '2', '2.000 m'],
    ['长度', '2.5', '2.5 m'],
    ['宽度', '2.12345', '2.123 m'],
    ['长度', 'abc', 'abc'],
    ['高处面积', '3', '3.000 m m²'],
    ['坡度', '', '']
  ] as const
  const shown = groupProperties(
    '7',
    sizes.map(([name, value]) => row('尺寸标注', name, value))
  )[1]
  expect(shown?.data.map(({ value }) => value)).toEqual(sizes.map(([, , text]) => text))
})

// Spaces and a line break around the parts are accepted. A missing axis, a numeral that isn't in
// digits, or null gives no point.
test.each([
  ['x:1.5、y:-2、z:30', '1500,-2000,3000'],
  [' x:1 , y:2 ,↵ z:3 ', '1000,2000,300'],
  ['x:1、y:2', undefined],
  ['x:一、y:2、z:3', undefined],
  [null, undefined]
])('reads the position of a clash from %s', (text, point) => {
  expect(clashPoint(text)).toBe(point)
})

test('clashes with only one element have no pin', () => {
  // Without a right side this clash is dropped. Its copy shows that the spaces in the element ID
  // are removed.
  const clash = { ID: '1', Name: '碰撞', DataType: 0, LeftGliID: '2 0 1', LeftModleID: null, GridPoints: '' }
  expect(clashPins([clash, { ...clash, ID: '2', RightGliID: '7', RightModleID: 'm' }])).toEqual([
    { ID: '2', markerName: '碰撞', model1: { modelId: '', elementId: '201' }, model2: { modelId: 'm', elementId: '7' }, pos: undefined }
  ])
})
