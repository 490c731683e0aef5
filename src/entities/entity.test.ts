import { expect, test } from 'vitest'
import { sideStation } from './sideStation'

test('a record is read into values, and written back as the server holds it', () => {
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
  expect(sent).toMatchObject({ Name: held.Name, StartTime: '2026-10-14 06:30', Label: held.Label, NavToken: 'kept' })
  expect(sideStation.read(sent)).toEqual(record)
})

test('fields that a form left untouched are written as empty values of their kind', () => {
  const empty = '' as never
  expect(sideStation.write({ Supervisor: empty, AnnexFile: empty, EndTime: empty })).toEqual({
    Supervisor: '[]',
    AnnexFile: '[]',
    EndTime: null
  })
})
