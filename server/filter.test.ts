/*
 * Checks how list filters, sort orders and pages behave, on plain rows in memory. Filters go
 * through `condition` and run over four shared records, whose joined IDs form the result. Sorting
 * and paging go through `ordering` and `page` together, and malformed input must throw an
 * `HttpError` while it is parsed, before a row is read.
 */
import { expect, test } from 'vitest'
import { condition } from './filter'
import { HttpError } from './httpError'
import { ordering, page } from './order'

const parent = '0f8fad5b-d9cb-469f-a165-70867728950e'
/**
 * Missing and null fields count as cases here, so filling one in changes expected results. The
 * time of d is in UTC: filters for 5 March leave it out although its text has that date.
 */
const records = [
  { ID: 'a', Name: '三号楼 "A" 区', AuditStatus: 3, StartTime: '2026-03-05T00:00:00', Parent: { ID: parent }, Amount: '120.5' },
  { ID: 'b', Name: 'C30 混凝土', AuditStatus: 1, StartTime: '2026-03-05 23:59', Parent: null, Recycle: false, Amount: 80 },
  { ID: 'c', Name: '巡视\\记录', AuditStatus: 0, StartTime: '2026-04-01', Recycle: true, Amount: -1 },
  { ID: 'd', Name: null, AuditStatus: 3, StartTime: '2026-03-05T16:00:00Z' }
]
const selectIDs = (where: string) =>
  records
    .filter(condition(where))
    .map(({ ID }) => ID)
    .join('')

// The fourth filter proves that And binds tighter: d passes by its status alone, though it has no
// Amount. With Or first, Amount > 80 would apply to all and leave only a. A missing value can't be
// compared, so it fails each sign but !=.
test.each([
  ['', 'abcd'],
  ['1=1', 'abcd'],
  ['1=1 and AuditStatus = 3', 'ad'],
  ['AUDITSTATUS==3 Or auditstatus=1 AND Amount > 80', 'ad'],
  ['(AuditStatus=3 or AuditStatus=1) and Amount >=80', 'ab'],
  ['Amount >-2 and Amount<0', 'c'],
  ['Recycle=false', 'abd'],
  ['Parent = null', 'bcd'],
  ['Parent!=null And Parent.ID=Guid("0F8FAD5B-D9CB-469F-A165-70867728950E")', 'a'],
  [`parent.id != GUID("${parent}")`, 'bcd'],
  ['StartTime >= DateTime(2026,3,5) And StartTime < DateTime( 2026, 03, 06 )', 'ab'],
  ['StartTime=DateTime(2026,4,1)', 'c'],
  ['startTime.Value.Year=2026 and StartTime.Value.Month=4', 'c'],
  ['(Name!=null And Name.Contains( "c30" ))', 'b'],
  ['Name.Contains("\\"A\\"")And (1=1)', 'a'],
  ['Name.Contains("视\\\\记")', 'c'],
  ['Name.Contains(".")', ''],
  ['Name = "C30 混凝土"', 'b']
])('%s selects %s', (where, expected) => {
  expect(selectIDs(where)).toBe(expected)
})

// `AuditStatus=3)` parses as a whole condition, but a token is left over. The semicolon fits no
// token at all, and 30 February fails because the parsed date doesn't have day 30.
test.each([
  'AuditStatus=',
  'AuditStatus=3 and',
  '(AuditStatus=3',
  'AuditStatus=3)',
  'AuditStatus 3',
  'Name.Contains("x',
  'Name.Contains(x)',
  'DateTime(2026,2,30)=StartTime',
  'Name.Delete()',
  'AuditStatus=3; drop',
  'and'
])('%s is rejected', where => {
  expect(() => condition(where)).toThrow(HttpError)
})

test('lists can be sorted by several fields', () => {
  const people = [
    { UserName: '张三', Sort: 2 },
    { UserName: '李四', Sort: 1 },
    { UserName: '安然', Sort: 2 },
    { UserName: null, Sort: 2 }
  ]
  const names = (order: string) => page(people, { compare: ordering(order) }).map(({ UserName }) => UserName)
  // Null comes first ascending and last descending. Names follow pinyin: by code point, 张 (5F20)
  // would precede 李 (674E).
  expect(names('(UserName) asc')).toEqual([null, '安然', '李四', '张三'])
  expect(names(' sort DESC,UserName desc')).toEqual(['张三', '安然', null, '李四'])
  expect(names('1=1')).toEqual(['张三', '李四', '安然', null])
  expect(() => ordering('Sort;')).toThrow(HttpError)

  // Entered times have no "T", the server's do.
  const times = ['2026-03-05T07:30:00', '2026-03-05 16:00', '2026-03-05T17:00:00', '2026-03-04 09:00'].map(At => ({ At }))
  // Compared as plain text, "05 16" would sort below "05T07", because a space precedes "T".
  expect(page(times, { compare: ordering('At desc') }).map(({ At }) => At.slice(8, 13))).toEqual(['05T17', '05 16', '05T07', '04 09'])
})

// Rows that are already sorted are paged without sorting them again.
test.each<[string, (i: number) => number]>([
  ['unsorted', i => i % 3],
  ['ascending', i => Math.floor(i / 7)],
  ['descending', i => -Math.floor(i / 30)],
  ['equal', () => 0]
])('the pages of a list contain each row exactly once if the sorted field is %s', (_, groupOf) => {
  const rows = Array.from({ length: 500 }, (_, i) => ({ i, group: groupOf(i) }))
  const passes = ({ i }: (typeof rows)[0]) => i % 5 > 0
  for (const name of ['group', 'group desc']) {
    const compare = ordering<(typeof rows)[0]>(name)
    // The filter keeps 400 of the 500 rows, exactly 20 pages of 20. `toSorted` is stable, so rows
    // with equal values must stay in list order across page borders.
    const pages = Array.from({ length: 20 }, (_, at) => page(rows, { compare, passes, name, skip: at * 20, take: 20 })).flat()
    expect(pages).toEqual(rows.filter(passes).toSorted(compare))
  }
})
