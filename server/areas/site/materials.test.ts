/*
 * Follows one model element through the three states of a template, from the requests that move it
 * to the lists and statistics. The setup writes the template and the element directly into the
 * tables. The single test depends on its order: first come refused moves that must change nothing,
 * then the one that succeeds, and the later counts rest on its result.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

const project = '21111111-2222-4333-8444-555555555555'
const api = `/api/Pro/${project}/MaterialTracking`
const element = '41111111-2222-4333-8444-555555555555'

let admin: Caller
beforeAll(async () => {
  const { addProject, logIn, rows } = await startServer()
  admin = await logIn('admin')
  addProject(project)
  // Gives the states s0, s1 and s2 the colours "0,0,0", "1,0,0" and "2,0,0", so that a colour
  // tells which state was used.
  const ProjectMaterialTrackingTemplateState = ['下单', '进场', '安装'].map((Name, i) => ({ StateID: `s${i}`, Name, Color: `${i},0,0` }))
  rows.table('MaterialTrackingTemplate').insert(project, { ID: 'template', Name: '幕墙', ProjectMaterialTrackingTemplateState })
  const tracked = { ModelID: 'model', ComponentID: '7', TemplateID: 'template', StateID: 's0', StateName: '下单' }
  // The time lies late on a Sunday, the last day of a week that starts on Monday. A successful
  // move replaces it.
  rows.table('MaterialTracking').insert(project, { ID: element, CreatedTime: '2026-12-27T23:00:00', ...tracked } as never)
})

test("an element can't return to an earlier state of its template, and statistics can include its past states", async () => {
  // Moves the element, and others if given, to one state in a single request.
  const move = async (StateID: string, ...others: string[]) =>
    (
      await admin.call(
        'PUT',
        `${api}/MultiNextState`,
        [element, ...others].map(ID => ({ ID, StateID }))
      )
    ).status
  // If one of the selected elements can't be moved, none is.
  expect(await move('s1', 'gone')).toBe(404)
  // The element is still in s0, as the failed request above moved nothing. Claiming to have seen
  // s1 is therefore a conflict.
  const old = await admin.call('PUT', `${api}/MultiNextState`, [{ ID: element, StateID: 's2', SeenState: 's1' }])
  expect(old.status).toBe(409)
  // Skipping s1 is allowed. Going back to s1 and repeating s2 are not.
  expect([await move('s2'), await move('s1'), await move('s2')]).toEqual([200, 400, 400])

  const componentList = JSON.stringify([{ ModelID: 'model', ID: '7' }])
  // The ID in this list is that of the component in the model, not of the tracked record.
  const { data } = await admin.call('POST', `${api}/GetTrackingDtata`, { take: 10, skip: 0, componentList })
  expect(data).toMatchObject([{ right: [{ StateName: '安装', StateColor: '2,0,0' }] }])

  const summary = async (asked: object) => (await admin.call<{ Num: number }[]>('POST', `${api}/Summary`, asked)).data.map(({ Num }) => Num)
  expect(await summary({})).toEqual([0, 0, 1])
  // The history holds one entry, for the move to s2. The starting state was inserted without one.
  expect(await summary({ HideEmpty: true, ShowHistory: true })).toEqual([1])
  // The move has overwritten the element's time, so the time from the setup no longer matches.
  expect(await summary({ HideEmpty: true, TimeLimit: ' CreatedTime < DateTime(2026,12,28)' })).toEqual([])
  // Counts current elements instead of history entries, with a filter that lets all rows through.
  const weeks = await admin.call('POST', `${api}/LineChartofWeek`, { CountRecord: false, DateTime: '1=1' })
  expect(weeks.data).toEqual([{ Week: expect.not.stringMatching('2026-12-21'), Data: [{ StateName: '安装', Num: 1 }] }])
  // The statistics count an element for the user who has changed its state.
  const members = await admin.call('POST', `${api}/HistogramofMember`, { CountRecord: false, DateTime: '1=1' })
  expect(members.data).toMatchObject([{ UserName: 'admin' }])
})
