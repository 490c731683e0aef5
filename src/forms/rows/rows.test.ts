/*
 * Drives the row editor through its own calls and compares the value it emits, then checks the
 * arithmetic of contract instalments with plain arrays. The row tests go through `edit`, which
 * feeds each emitted value back in as a form would. The watcher that compares that value with the
 * rows runs later, so tests that depend on it wait for `nextTick`.
 */
import { describe, expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { typedLists, workItems } from './lists'
import { amountOf, difference, type Instalment, paidAtOnce } from './payments'
import { type RowKind, useRows } from './rows'

/** Creates a row editor with its value. */
function edit(kind: RowKind, held: unknown) {
  const value = ref(held)
  // The scope owns the watcher and the computed numbers of `useRows`, which has no component here.
  // `run` may return `undefined`, hence the check below.
  const rows = effectScope().run(() =>
    useRows(
      () => kind,
      () => value.value,
      changed => {
        value.value = changed
      }
    )
  )
  if (!rows) throw new Error('No editor')
  // Looks the row up at each call, because places shift when rows are removed or replaced.
  const at = (place: number) => {
    const row = rows.rows.value[place]
    if (!row) throw new Error(`No row ${place}`)
    return row
  }
  return { ...rows, value, at }
}
const { addFlow, addFlow2, addFlow3, addFlow4 } = typedLists

describe('rows in a form', () => {
  test('are emitted in the format of their record', () => {
    const lines = edit(addFlow, ['一', '二', '三'])
    lines.remove(lines.at(1))
    expect(lines.value.value).toBe('["一","三"]')

    // An empty value still shows one new row to fill in, since this kind has `newRow`.
    const agenda = edit(addFlow2, '')
    agenda.edit(agenda.at(0), { Time: '09:00' })
    expect(agenda.value.value).toBe('[{"Time":"09:00","Status":""}]')
  })

  test("keep the server's other fields when rows are edited or removed", () => {
    const channels = edit(addFlow3, '[{"ID":"a"},{"ID":"b","ChannelNo":7,"IsOnline":true,"Status":1}]')
    channels.edit(channels.at(1), { IsOnline: false })
    channels.remove(channels.at(0))
    // The added row stays out of the value until the next edit. It then gets number 1, the lowest
    // that is free beside the stored 7.
    channels.add()
    channels.edit(channels.at(1), { ChannelName: '东门' })
    expect(JSON.parse(String(channels.value.value))).toMatchObject([
      { ID: 'b', ChannelNo: 7, IsOnline: false, Status: 0 },
      { ChannelNo: 1, ChannelName: '东门' }
    ])

    const materials = edit(addFlow4, [{ ID: 'm', ProjectContract_ID: 'c', Name: '螺纹钢' }])
    materials.edit(materials.at(0), { Unit: '吨' })
    expect(materials.value.value).toEqual([{ ID: 'm', ProjectContract_ID: 'c', Name: '螺纹钢', Unit: '吨' }])
  })

  test('leave the value when the user has emptied them, but not if they were stored without a name', () => {
    // A price of 0 counts as empty, so clearing the name empties the whole row. It leaves the
    // value but stays in the editor, and its `ID` returns with the next name.
    const materials = edit(addFlow4, [{ ID: 'm', Name: '螺纹钢', SinglePrice: 0 }])
    materials.edit(materials.at(0), { Name: '' })
    expect(materials.value.value).toEqual([])
    materials.edit(materials.at(0), { Name: '钢筋' })
    expect(materials.value.value).toEqual([{ ID: 'm', Name: '钢筋', SinglePrice: 0 }])

    // This row was already blank when loaded, because a switch doesn't count as content, so it
    // stays in the value.
    const channels = edit(addFlow3, [{ ID: 'a', ChannelNo: 1, IsOnline: true }])
    channels.edit(channels.at(0), { IsOnline: false })
    expect(JSON.parse(String(channels.value.value))).toMatchObject([{ ID: 'a', IsOnline: false }])
  })

  test('keep their keys while the user types, and are replaced when another record is set', async () => {
    const materials = edit(addFlow4, [{ Name: '螺纹钢' }])
    const { key } = materials.at(0)
    materials.add()
    materials.edit(materials.at(1), { Name: '混' })
    // Lets the watcher see the emitted value. It equals the current rows, so they aren't rebuilt
    // and keep their keys.
    await nextTick()
    materials.edit(materials.at(1), { Name: '混凝土' })
    await nextTick()
    expect(materials.rows.value.map(({ row }) => row.Name)).toEqual(['螺纹钢', '混凝土'])
    expect(materials.at(0).key).toBe(key)

    materials.value.value = [{ Name: '水泥' }]
    await nextTick()
    expect(materials.rows.value.map(({ row }) => row.Name)).toEqual(['水泥'])
  })

  test('of a plan need a name once anything is filled in, and not because the day has changed', () => {
    vi.useFakeTimers({ now: new Date('2026-10-13T12:00:00') })
    const items = edit(workItems, [{ ID: 'w', BasicTaskStatus: 1, Title: '报审' }])
    items.add()
    // A new row would now get later default days than the added one. That one still counts as
    // untouched because it is also compared with its own state when added.
    vi.setSystemTime(new Date('2026-10-14T12:00:00'))
    expect(items.fault()).toBeUndefined()
    items.edit(items.at(0), { Title: '报审资料' })
    expect(items.value.value).toEqual([{ ID: 'w', BasicTaskStatus: 1, Title: '报审资料' }])
    items.edit(items.at(1), { EndDateTime: '2026-10-20' })
    expect(items.fault()).toBe('名称没有填写')
    items.edit(items.at(1), { Title: '验收' })
    expect(items.fault()).toBeUndefined()
    expect(items.value.value).toMatchObject([{ ID: 'w' }, { Title: '验收', EndDateTime: '2026-10-20', BasicTaskStatus: 0 }])
    vi.useRealTimers()
  })
})

describe('payments', () => {
  test('in full replace all instalments without a payment by a single one', () => {
    const first = { ID: 'a', Issue: 1, PlanAmount: 30 }
    const applied = { ID: 'c', Issue: 3, PlanAmount: 20, AuditStatus: 2 }
    expect(paidAtOnce([first, { ID: 'b', AuditStatus: 4 }], 100)).toEqual([{ ...first, DueDate: '', PlanAmount: 100, Ratio: 100 }])
    // The applied instalment keeps its 20, and the open one takes the remaining 80 and the number
    // after 3.
    expect(paidAtOnce([first, { ID: 'b', AuditStatus: 4 }, applied], 100)).toEqual([
      applied,
      { ...first, DueDate: '', PlanAmount: 80, Ratio: 80, Issue: 4 }
    ])
    expect(paidAtOnce([applied], 20)).toEqual([applied])
    expect(paidAtOnce([first], -5)).toEqual([])
  })

  test('whose shares add up to 100% add up to the amount of the contract', () => {
    const plan: Instalment[] = []
    // Each call sees only the earlier instalments. The third share completes 100%, so it gets
    // 1,000,000.35 − 666,600.24 = 333,400.11; its own percentage would round to 333,400.12, a cent
    // too much.
    for (const Ratio of [33.33, 33.33, 33.34]) plan.push({ Ratio, PlanAmount: amountOf(Ratio, 1_000_000.35, plan) })
    expect(plan.map(({ PlanAmount }) => PlanAmount)).toEqual([333_300.12, 333_300.12, 333_400.11])
  })

  // The sum of 0.1 and 0.2 is slightly above 0.3 in floating point, so the difference is 0 only
  // after rounding. Contract amounts of zero or less always give 0.
  test.each([
    [[30, 50], 100, -20],
    [[30, 80], 100, 10],
    [[0.1, 0.2], 0.3, 0],
    [[30, ''], 0, 0],
    [[], -5, 0]
  ] as const)('of %j differ from %d by %d', (amounts, contract, expected) => {
    expect(
      difference(
        amounts.map(PlanAmount => ({ PlanAmount })),
        contract
      )
    ).toBe(expected)
  })
})
