import { expect, test } from 'vitest'
import { startServer } from '../../testing'

test("if two users mark the same step as finished, the second request doesn't undo the first", async () => {
  const { logIn, people, rows } = await startServer()
  const admin = await logIn('admin')
  const [ID, TaskID, ParamID] = [rows.newID(), rows.newID(), rows.newID()]
  people.projects.insert(admin.OrzID, { ID, Name: '学校结算', ProjectType: 1, CreatedBy: admin.UserID, CreatedTime: '' })
  const step = { ID: ParamID, TaskID, Name: '复核', IsComplete: false, CompleteDate: null }
  rows.table('CostProjectWorkTask').insert(ID, { ID: TaskID, Parent_ID: null, ProgressParam: [step] })

  const mark = (SeenState: boolean) =>
    admin.call<object>('PUT', `/api/CostPro/${ID}/CostProjectWorkTaskProgress/ParamUpdate`, { TaskID, ParamID, SeenState })
  expect((await mark(false)).data).toMatchObject({ IsComplete: true, CompleteDate: expect.stringMatching(/^20/) })
  expect((await mark(false)).status).toBe(409)
  expect((await mark(true)).data).toMatchObject({ IsComplete: false, CompleteDate: null })
})
