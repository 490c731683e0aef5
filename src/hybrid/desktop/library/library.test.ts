/*
 * Checks the library's helpers by exact results, so these values define how they round, match and
 * treat empty input. Related calls are gathered in one array and compared together, or run as rows
 * of a table. The helpers get their data as arguments, except the filters, which read ticked boxes
 * from the document. The boxes added for them are not removed, so a later test in this file would
 * find them too.
 */
import { expect, test } from 'vitest'
import { GetDateDiff, getDaysOfPeriod, getLeaveDays, ifDate } from './dates'
import { bytesToSize, DeleteFileExtensions, isCanPreview, SizeChange, sheetOf } from './files'
import { getCheckboxWhere, getContainsWhere } from './filters'
import { FormulaParsing } from './formula'
import { Depart, FuzzySearch, setChecked } from './lists'
import { createNavigation, IsHasLimit } from './navigation'
import { add, delHtmlTag, div, format, formatCurrency, getUrlParameter, isNaNOrNull, mul, Num, newGuid, reName, sub } from './values'

test('values', () => {
  // Plain floating-point arithmetic fails here: 0.1 + 0.2 gives 0.30000000000000004, and 0.6 / 0.2
  // gives 2.9999999999999996.
  expect([add(0.1, 0.2), add(1.1, 2.22), sub(0.3, 0.1), mul(1.1, 1.1), div(0.6, 0.2)]).toEqual([0.3, 3.32, 0.2, 1.21, 3])
  // Digits are cut off, not rounded: -1.239 becomes -1.23. Simply truncating 19.9 * 100 would give
  // 19.89, because the product is slightly below 1990.
  expect([Num(19.9, 2), Num(1.005, 2), Num(-1.239, 2)]).toEqual([19.9, 1, -1.23])
  expect([1234567.45, -1234.5, '$1,000', 999.999, 'abc'].map(formatCurrency)).toEqual([
    '1,234,567.45',
    '-1,234.50',
    '1,000.00',
    '1,000.00',
    '0.00'
  ])
  expect([0, false, ' ', [], Number.NaN, ''].map(isNaNOrNull)).toEqual([false, false, false, false, true, true])
  expect(['a<b>c</b>d', '1 < 2', null].map(delHtmlTag)).toEqual(['acd', '1 < 2', ''])
  expect([format('{0}-{1}-{2}', ['a', 'b']), format('{Name}:{Age}', { Name: 'x' })]).toEqual(['a-b-{2}', 'x:{Age}'])
  // Values must be decoded after the query is split. Otherwise the %26 in x would end its value at
  // "1".
  expect(['ids', 'x', 'no'].map(name => getUrlParameter(name, '/page?ids=a%2Cb&x=1%26y%3D2#top'))).toEqual(['a,b', '1&y=2', undefined])
  expect(newGuid()).toMatch(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/)
  expect([reName('图纸', ['图纸', '图纸(2)']), reName('a(1)', ['a(1)', 'a(1)(2)'])]).toEqual(['图纸(3)', 'a(1)(3)'])
})

test.each([
  ['1+2*3', 7],
  ['（1+2）*3', 9],
  ['2*(3+4)-5/2', 11.5],
  ['7-2-1', 4],
  ['2*-3', -6],
  ['', undefined]
])('the sum %s', (text, result) => expect(FormulaParsing(text)).toBe(result))
test('half a sum is no sum', () => expect(() => FormulaParsing('(1+2')).toThrow())

// Weeks start on Monday, so Sunday the 10th still belongs to this week and Sunday the 3rd to the
// last one. Names relative to today win over weekdays. Dates beyond the adjacent weeks appear as
// numbers, with the year only if it differs.
test.each([
  ['2024-03-06', '今天'],
  ['2024-03-04', '前天'],
  ['2024-03-08', '后天'],
  ['2024-03-03', '上周日'],
  ['2024-02-26', '上周一'],
  ['2024-02-25', '02/25'],
  ['2024-02-05', '02/5'],
  ['2024-03-10', '周日'],
  ['2024-03-11', '下周一'],
  ['2024-03-17', '下周日'],
  ['2024-03-18', '03/18'],
  ['2023-12-25', '2023/12/25']
])('%s, said on a Wednesday', (date, said) => expect(ifDate(date, '2024-03-06 15:00')).toBe(said))

test('days and hours between two times', () => {
  // Both end days count, whatever the time: 2 days in 2019, 366 in 2020 and 2 in 2021 make 370.
  expect([getDaysOfPeriod('2019-12-30 18:00', '2021-01-02 08:00'), getDaysOfPeriod('2024-03-05', '2024-03-05')]).toEqual([370, 1])
  const from = ['2024-03-05 10:00', '2024-03-05 11:20'] as const
  expect(['hour', 'MINUTE', ''].map(unit => GetDateDiff(...from, unit))).toEqual([1.3, 80, 4_800_000])
})

test('files', () => {
  // The two size functions differ: 1023 bytes are already 1KB here, but still bytes for
  // `bytesToSize`.
  expect([0, 102, 1023, 1536, 1024 ** 2].map(SizeChange)).toEqual(['', '102B', '1KB', '1.50KB', '1MB'])
  expect([0, 1023, 1024].map(bytesToSize)).toEqual(['0 B', '1023.00 B', '1.00 KB'])
  expect(['plan.final.dwg', 'readme'].map(DeleteFileExtensions)).toEqual(['plan.final', 'readme'])
  expect(['Report.PDF', 'site.zip', 'plan.dwg', 'readme', ''].map(isCanPreview)).toEqual([true, false, false, false, false])
  const sheet = sheetOf(
    [
      { name: '序号', key: 'index' },
      { name: 'a<b', key: 'Parent.Name' }
    ],
    [{ Parent: { Name: '=1+1' } }, {}]
  )
  expect(sheet).toContain('<th>a&#60;b</th></tr><tr><td>1</td><td>=1+1</td></tr><tr><td>2</td><td></td></tr>')
})

test('rows', () => {
  const rows = [{ ID: '1', Name: '张工' }, { ID: '2', Name: '李工' }, { ID: '3' }]
  expect(FuzzySearch(rows, '张')).toEqual([rows[0]])
  const before = [{ ID: '2', checked: true }]
  expect(setChecked(rows, before).map(({ checked }) => checked)).toEqual([false, true, false])
  const departs = [{ ID: 'b', Parent: { ID: 'a' } }, { ID: 'a' }, { ID: 'c' }, { ID: 'd', Parent: { ID: 'b' } }]
  // Children directly follow their parent, even if they come before it or much later in the input.
  expect(Depart(departs).map(({ ID }) => ID)).toEqual(['a', 'b', 'd', 'c'])
})

test('filters take what is ticked, and no value ends its quotes', () => {
  for (const value of ['a"b', 'null', '3']) {
    document.body.append(Object.assign(document.createElement('input'), { type: 'checkbox', name: 'kind', value, checked: true }))
  }
  expect(String(getContainsWhere('kind', 'Type'))).toBe(String.raw`Type.Contains("a\"b") Or Type=null Or Type.Contains("3")`)
  // The value a"b is dropped here, because this filter inserts values without quotes and accepts
  // only word characters, dots and hyphens.
  expect(String(getCheckboxWhere('kind', 'Type'))).toBe('Type=null Or Type=3')
  expect(getCheckboxWhere('other', 'Type')).toBeUndefined()
})

// Parts of a day are sevenths, such as 6/7 = 0.8571, but a whole morning or afternoon is 0.5.
// Midday and night add nothing: 16:00 to 10:00 gives 3/7. The last row includes a weekend.
test.each([
  ['04 09:00', '04 18:00', 1],
  ['04 08:30', '04 12:30', 0.5],
  ['04 13:00', '04 18:00', 0.5],
  ['04 10:00', '04 16:00', 0.5],
  ['04 09:00', '04 17:00', 0.8571],
  ['04 10:00', '04 13:00', 0.2857],
  ['04 13:00', '04 16:00', 0.2857],
  ['04 12:30', '04 13:30', 0],
  ['04 14:00', '06 12:00', 2],
  ['04 16:00', '05 10:00', 0.4286],
  ['08 09:00', '15 18:00', 8]
])('a leave from %s to %s', (from, to, days) => expect(getLeaveDays(`2024-03-${from}`, `2024-03-${to}`)).toBe(days))

test('an address leads to its entry, and an entry to what stands above it', () => {
  const entry = (Name: string, Url: string, id: string, above: string | null) => ({
    ...{ ID: id, Name, Url, Token: `token ${id}`, ModuleKey: `KEY_${id}` },
    ...{ SysProjectNave_ID: id, SysProjectNave_Parent_ID: above }
  })
  // The third entry is its own parent, so building a path must not follow parents endlessly.
  const nav = createNavigation(
    [entry('监理', '#', '1', null), entry('巡视', '#!/app/Home/p//WorkSpace/ProjectVisitsg', '2', '1'), entry('自身', '#x', '3', '3')],
    'p'
  )
  const addresses = [
    '#!/app/Home/p/4/WorkSpace/ProjectVisitsg?a=1',
    '#!/CustomKanBan/ConfigCenter/ProjectVisitsg',
    '#!/any/{"NavToken":"T1"}',
    '#!/unknown'
  ]
  expect(addresses.map(address => nav.Get(address))).toEqual(['token 2', 'token 2', 'T1', ''])
  expect(['token 2', 'token 3', 'none'].map(nav.GetPath)).toEqual(['监理/巡视', '自身', ''])
  const member = { IsCreater: false, Data: ['A'] }
  // A key listed in `Data` gives false. An unlisted key, a true third argument or missing rights
  // give true.
  expect([IsHasLimit('A', member), IsHasLimit('B', member), IsHasLimit('A', member, true), IsHasLimit('A', undefined)]).toEqual([
    false,
    true,
    true,
    true
  ])
})
