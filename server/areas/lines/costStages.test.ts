/*
 * Creates a cost project from a stage of a type 7 project in the demo data, then compares its menu
 * with that of a usual cost project. After that it renames the project in its registration and
 * expects the new name in the registration, the stage and the project list.
 */
import { expect, test } from 'vitest'
import { startServer } from '../../testing'

interface Named {
  ID: string
  Name: string
}

test('a project that is created from a stage has the same menu as other cost projects, and one name everywhere', async () => {
  // The demo data must exist before the server is used: the projects and stages below are picked
  // by their position in it.
  const { seed } = await import('../../seeds')
  seed()
  const { logIn } = await startServer()
  const admin = await logIn('admin')
  const listOf = async (projectType: number) =>
    (await admin.get<{ data: Named[] }>(`/api/Orz/${admin.OrzID}/ProjectInfo/ProjectList`, { projectType: String(projectType) })).data
  const [whole] = await listOf(7)
  // Takes the second project of type 1 for comparison.
  const [, usual] = await listOf(1)
  const stages = `/api/ReviewPro/${whole?.ID}/CostEditingProjectStage`
  const stage = (await admin.get<Named[]>(stages)).at(-1)

  const { data: made } = await admin.call<Named>('POST', `/api/Orz/${whole?.ID}/ProjectInfo/CreateModuleProject`, {
    CostEditingProjectStage_ID: stage?.ID,
    ProjectInfo: { Name: '幕墙结算' },
    AdminInfo: [{ AdminID: admin.UserID }]
  })
  const menuOf = async (project: Named | undefined) =>
    (await admin.get<Named[]>('/api/CurrentUser/GetProjectMenuInfo', { projectID: project?.ID ?? '', type: '1' })).map(({ Name }) => Name)
  expect(await menuOf(made)).toEqual(await menuOf(usual))
  // A stage can't be deleted once a project was created from it.
  expect((await admin.call('DELETE', `${stages}/${stage?.ID}`)).status).toBe(400)

  const registration = `/api/CostPro/${made.ID}/CostProjectInfo`
  // Somebody who opened the form before there was a registration would replace it.
  expect((await admin.call('PUT', registration, { Name: '幕墙审核' })).status).toBe(409)
  // Unlike the refused save, this one names the registration by its ID, which equals the project's
  // ID.
  await admin.call('PUT', registration, { ID: made.ID, Name: '幕墙竣工结算', WorkTime: '30 天' })
  expect(await admin.get(registration)).toMatchObject({ ProjectInfo: { Name: '幕墙竣工结算' }, WorkTime: '30 天' })
  expect((await admin.get<object[]>(stages)).at(-1)).toMatchObject({ CostProjectInfoExtends: [{ Name: '幕墙竣工结算' }] })
  expect((await listOf(1)).find(({ ID }) => ID === made.ID)).toMatchObject({
    Name: '幕墙竣工结算',
    ProjectCode: expect.stringMatching(/^ZJ-\d{4}-\d{3}$/),
    WorkNav: '项目收件',
    CurrentWorker: '何志强'
  })
})
