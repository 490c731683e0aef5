/*
 * Runs inspections through the HTTP API of a server started in the test process, from the choice
 * of templates to the report. The setup inserts one group of templates and two templates below it,
 * and both tests use the same server, project and callers. The first test builds up its state step
 * by step: items, then readings, then the report, then changed design values, so its calls can't
 * be reordered. The second repeats a creation under one client key and checks that the stored
 * readings survive.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

const project = '21111111-2222-4333-8444-555555555555'
const api = `/api/Pro/${project}`
/**
 * Serves for inspections and check items alike, since the tests read the ID from both.
 */
interface Item {
  ID: string
  Name: string
  PassRate: number
  ProjectActualMeasurementRecoreds: { ID: string; IsQualified: boolean; Deviation: number }[]
}

let admin: Caller
let site: Caller
beforeAll(async () => {
  const { addProject, logIn, rows } = await startServer()
  admin = await logIn('admin')
  site = await logIn('site')
  addProject(project, site)
  const templates = rows.table('OrzActualMeasurement')
  // The limits apply to the deviation, not to the measured value: with the design value 10 of the
  // joint, a value of 11 deviates by 1 and passes.
  const template = { IsEnable: true, ValueType: 0, MinValue: -5, MaxValue: 5, Parent_ID: 'walls' }
  templates.insert(admin.OrzID, { ID: 'walls', Name: '砌筑工程' })
  templates.insert(admin.OrzID, { ...template, ID: 'upright', Name: '垂直度' })
  templates.insert(admin.OrzID, { ...template, ID: 'joint', Name: '灰缝厚度', StandardValue: 10 })
})

test('readings are checked against the limits of their template, and pass rates and reports include them', async () => {
  const make = async (CheckSize: string, ActualMeasurementItems: string[]) => {
    const sent = { ActualMeasurementItems, ProjectActualMeasurement: { CheckSize, CheckDateTime: '2026-12-30' } }
    return (await admin.call<Item>('POST', `${api}/ProjectActualMeasurement`, sent)).data
  }
  // The group is sent along with its member, but gets no item of its own.
  const third = await make('三层', ['walls', 'upright'])
  await make('四层', [])
  const add = (...ActualMeasurementItems: string[]) =>
    admin.call('POST', `${api}/ProjectActualMeasurement/${third.ID}/AddCheckItems`, { ActualMeasurementItems })
  // The second call starts after the first has finished. The first adds only the joint, as the
  // upright item exists; the second has nothing left to add and is refused.
  expect([await add('upright', 'joint'), await add('upright')].map(({ status }) => status)).toEqual([200, 400])
  const items = async () => (await admin.call<Item[]>('GET', `${api}/ProjectActualMeasurementItem?order=Name`)).data
  expect((await items()).map(({ Name }) => Name).toSorted()).toEqual(['垂直度', '灰缝厚度'])
  const [upright, joint] = (await items()).toSorted((a, b) => a.Name.localeCompare(b.Name, 'zh')) as [Item, Item]

  const read = (ProjectActualMeasurementItem_ID: string, Deviation: number) =>
    admin.call('POST', `${api}/ProjectActualMeasurementRecored`, { ProjectActualMeasurementItem_ID, Deviation, IsQualified: true })
  // Both limits are inclusive, so 5, -5 and 2 pass. 5.01 fails although the request claims that it
  // is qualified, which gives 3 / 4 = 0.75.
  for (const deviation of [5, -5, 5.01, 2]) await read(upright.ID, deviation)
  await read(joint.ID, 1)
  expect((await read('31111111-2222-4333-8444-555555555555', 1)).status).toBe(400)
  expect((await items()).find(({ ID }) => ID === upright.ID)).toMatchObject({ PassRate: 0.75, CheckTotal: 4 })

  const report = await admin.call('GET', `${api}/ProjectActualMeasurement/GetGroupReport?where=1=1&fields=CheckSize`)
  const rates = { 检查时间: '2026-12-30', 垂直度: 0.75, 灰缝厚度: 1 }
  const Data = [
    { Key: '三层', Value: [{ Key: '砌筑工程', Value: rates }] },
    { Key: '四层', Value: [] }
  ]
  // The total weighs each reading equally: 4 of 5 pass, which is 0.8, while the mean of the two
  // item rates would be 0.875.
  expect(report.data).toEqual({ TotalAverage: 0.8, Data })

  // A new design value updates the deviations of the readings. Removing the design value removes the readings.
  await admin.call('POST', `${api}/ProjectActualMeasurementRecored`, { ProjectActualMeasurementItem_ID: joint.ID, Value: 11, Deviation: 1 })
  const design = async (StandardValue: number | null) =>
    (await admin.call<Item>('PUT', `${api}/ProjectActualMeasurementItem/${joint.ID}`, { ...joint, StandardValue })).data
  // Newest first. The value 11 now deviates by 11 - 20 = -9 and fails. The older reading was sent
  // without a value, so its deviation stays 1.
  expect(await design(20)).toMatchObject({
    PassRate: 0.5,
    ProjectActualMeasurementRecoreds: [
      { Deviation: -9, IsQualified: false },
      { Deviation: 1, IsQualified: true }
    ]
  })
  const { Revision: BaseRevision } = await admin.get<{ Revision: string }>(`${api}/ProjectActualMeasurementItem/${joint.ID}`)
  // This reading arrives after the admin has fetched the revision, so clearing the design value
  // would delete a reading that the admin hasn't seen.
  await site.call('POST', `${api}/ProjectActualMeasurementRecored`, { ProjectActualMeasurementItem_ID: joint.ID, Value: 12 })
  const clear = { StandardValue: null, BaseRevision }
  expect((await admin.call('PUT', `${api}/ProjectActualMeasurementItem/${joint.ID}`, clear)).status, 'with an unseen reading').toBe(409)
  expect((await design(null)).ProjectActualMeasurementRecoreds).toEqual([])
})

test('a retry with other items keeps the readings that were taken since the first attempt', async () => {
  const make = async (...ActualMeasurementItems: string[]) => {
    const sent = { ActualMeasurementItems, ProjectActualMeasurement: { CheckSize: '五层' }, ClientKey: 'fifth' }
    return (await admin.call<Item>('POST', `${api}/ProjectActualMeasurement`, sent)).data.ID
  }
  // The filter is needed because the project still holds the inspections of the first test, whose
  // items have the same names.
  const itemsOf = async (ID: string) =>
    admin.get<Item[]>(`${api}/ProjectActualMeasurementItem`, { where: `ProjectActualMeasurement_ID="${ID}"` })
  const ID = await make('upright', 'joint')
  const joint = (await itemsOf(ID)).find(({ Name }) => Name === '灰缝厚度')
  await admin.call('POST', `${api}/ProjectActualMeasurementRecored`, { ProjectActualMeasurementItem_ID: joint?.ID, Value: 11 })

  expect(await make('joint')).toBe(ID)
  expect((await itemsOf(ID)).find(({ Name }) => Name === '灰缝厚度')).toMatchObject({ ID: joint?.ID, CheckTotal: 1 })
})
