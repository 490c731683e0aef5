/*
 * Checks how custom form headers and values become form fields, stored columns and initial values.
 * Most cases build one header with `header`, convert it and compare plain data. Values go through
 * `columnsOf`, are wrapped in a row by `rowOf`, and come back through `valuesOf`, so a codec whose
 * `read` and `write` disagree fails here. Defaults depend on the clock, so their cases set a fixed
 * time.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { type CustomHeader, type CustomRow, formSummary } from '@/entities/workflow'
import { limitsOf } from '@/forms/formList/fields/typing'
import { columnsOf, fieldsOf, valuesOf } from './columns'
import { initialValues } from './defaults'

/**
 * `more` is spread last, so a case overrides just the properties it is about. The name doubles as
 * the ID, and a field is required unless the case says otherwise.
 */
const header = (Name: string, EnterType: string, more: Partial<CustomHeader> = {}): CustomHeader => ({
  ID: Name,
  Name,
  EnterType,
  FieldName: '',
  Placeholder: '',
  IsRequired: true,
  GroupName: '',
  ShowCondition: '',
  Formula: '',
  FormSort: 0,
  Options: '',
  DefalutValue: '',
  Children: [],
  ...more
})
/**
 * `valuesOf` takes system fields from the row itself, so the creator is JSON text here, as in a
 * stored row.
 */
const rowOf = (SysCustomTableColumns: CustomRow['SysCustomTableColumns']): CustomRow => ({
  ID: '1',
  SysCustomizeTable_ID: '2',
  SysCustomTableColumns,
  CreatedTime: '2026-03-06 09:00:00',
  CreatedUserInfo: '{"UserID":"7","UserName":"王建国"}'
})
const li = { UserID: '8', UserName: '李慧敏' }
const wang = { UserID: '7', UserName: '王建国' }

// Each case lists the field type, the control's value, and the stored `Value` and `ShowValue`. An
// empty date is stored as null, but an empty single choice as an empty string.
test.each([
  ['input_text', '三号楼', '三号楼', '三号楼'],
  ['input_number', '2.50', '2.50', '2.50'],
  ['input_datetime', '2026-03-06', '2026-03-06 00:00:00', '2026-03-06'],
  ['input_datetime', '', null, ''],
  ['select2', [{ valueCode: '甲', valueName: '甲' }], '[{"ID":"甲","Name":"甲"}]', '甲'],
  ['check_group', ['甲', '乙'], '[{"ID":"甲","Name":"甲"},{"ID":"乙","Name":"乙"}]', '甲,乙'],
  ['orz_user', [li], '8', '李慧敏'],
  ['orz_user', [], '', ''],
  ['orz_user_more', [li, wang], '[{"ID":"8","Name":"李慧敏"},{"ID":"7","Name":"王建国"}]', '李慧敏,王建国'],
  ['orz_depart_one', [{ ID: '3', Name: '监理部' }], '3', '监理部'],
  ['orz_depart_more', [{ ID: '3', Name: '监理部' }], '[{"ID":"3","Name":"监理部"}]', '监理部'],
  ['select_projcet', [{ ID: '5', Name: '一期', ProjectType: 0 }], '{"ID":"5","Name":"一期","ProjectType":0}', '一期'],
  ['form_table', [{ 地点: '质监站' }], '[{"地点":"质监站"}]', '[{"地点":"质监站"}]'],
  ['file', [], '[]', '[]']
])("%s: %j is converted to the server's format and back without changes", (EnterType, value, Value, ShowValue) => {
  const columns = columnsOf([header('栏', EnterType)], { 栏: value })
  expect(columns).toMatchObject([{ HeaderName: '栏', Value, ShowValue }])
  expect(valuesOf(rowOf(columns))).toEqual({ 栏: value })
})

test('an empty list is stored as an empty value, a heading with children is no field, and system fields describe the row', () => {
  // The headers are deliberately out of order. `columnsOf` keeps this order, while `fieldsOf`
  // sorts by `FormSort`, so the two expectations below differ.
  const headers = [
    header('验收', 'check_group', { FormSort: 2, Children: null }),
    header('合计', 'input_text', { Children: [header('数量', 'input_number')] }),
    header('提交人', 'system', { FieldName: 'CreatedUserInfo', FormSort: 1 }),
    header('备注', 'input_text', { FormSort: 3, IsRequired: undefined })
  ]
  const columns = columnsOf(headers, { 验收: '[]', 合计: 'x' })
  expect(formSummary(columns)).toBe('{"验收":"","提交人":"","备注":""}')
  // The system field was written as an empty string, yet reads as the creator's name, because
  // `valuesOf` ignores its stored column.
  expect(valuesOf(rowOf(columns))).toEqual({ 验收: [], 提交人: '王建国', 备注: '' })
  expect(fieldsOf(headers, '', false).map(({ code, required }) => [code, required])).toEqual([
    ['提交人', false],
    ['验收', true],
    ['备注', false]
  ])
})

test.each([
  ['采购金额', 0],
  ['变更金额', undefined],
  ['数量', 0],
  ['温度', undefined]
])('the smallest number for %s is %s', (Name, min) => {
  const [field] = fieldsOf([header(Name, 'input_number')], '', false)
  expect(field && limitsOf(field)?.min).toBe(min)
})

// Restores the clock even if a case fails, so that the fixed time doesn't reach the next test.
afterEach(() => vi.useRealTimers())
// A path that leads nowhere gives an empty value, while `undefined` means that the field gets no
// default at all. For `select`, the role is the result whatever the path names.
test.each([
  ['input_text', '登录用户.姓名', '王建国'],
  ['input_text', '登录用户.OrzDepart.DepartID', '3'],
  ['input_text', '登录用户.constructor.name', ''],
  ['input_text', '时间.今天', '时间.今天'],
  ['select', '登录用户.姓名', '总监'],
  ['orz_user', '登录用户.用户ID', [wang]],
  ['orz_user_more', '登录用户.用户ID', [wang]],
  ['orz_depart_one', '登录用户.OrzDepart.DepartID', [{ ID: '3', Name: '监理部' }]],
  ['orz_user', '登录用户.没有', []],
  ['input_datetime_local', '时间.本月结束', '2026-02-28 23:59:59'],
  ['input_datetime', '时间.明天', '2026-02-07'],
  ['input_number', '12.5元', '12.5'],
  ['input_number', '约3', ''],
  ['check_group', '["甲"]', ['甲']],
  ['select2', '甲', []],
  ['orz_user_more', '["7"]', undefined]
])('%s with the default "%s" starts with %j', async (EnterType, DefalutValue, expected) => {
  // Months count from zero, so this is 6 February 2026, 10:00 local time.
  vi.useFakeTimers({ now: new Date(2026, 1, 6, 10) })
  const user = {
    ...wang,
    OrganizationsID: '1',
    OrzDepart: { DepartID: '3', DepartName: '监理部' },
    OrzRole: { RoleID: '4', RoleName: '总监' }
  }
  expect(await initialValues([header('栏', EnterType, { DefalutValue })], user, '1')).toEqual(
    expected === undefined ? {} : { 栏: expected }
  )
})

test('the summary for approvers says 是 or 否 for the result of a condition, which is stored as a truth value', () => {
  // Both columns have the same `ShowValue`, so the summary has to tell them apart by something
  // else than their text.
  const columns = columnsOf([header('超额', 'input_formula'), header('备注', 'input_text')], { 超额: false, 备注: 'false' })
  expect(columns).toMatchObject([{ ShowValue: 'false' }, { ShowValue: 'false' }])
  expect(JSON.parse(formSummary(columns))).toEqual({ 超额: '否', 备注: 'false' })
})
