/*
 * Checks on a running server that a step of a task can be toggled only from the state which the
 * user saw, and that reopening it doesn't lose its date.
 */
import { expect, test } from 'vitest'
import { startServer } from '../../testing'

test('a step of a task is marked and unmarked as the user has seen it, and keeps the date on which it was finished', async () => {
  const { logIn, people, rows } = await startServer()
  const admin = await logIn('admin')
  const [ID, TaskID, ParamID] = [rows.newID(), rows.newID(), rows.newID()]
  people.projects.insert(admin.OrzID, { ID, Name: '学校结算', ProjectType: 1, CreatedBy: admin.UserID, CreatedTime: '' })
  // Starts as finished, so the first mark opens it and must put the date aside.
  const step = { ID: ParamID, TaskID, Name: '复核', IsComplete: true, CompleteDate: '2026-05-01T10:00:00' }
  rows.table('CostProjectWorkTask').insert(ID, { ID: TaskID, Parent_ID: null, ProgressParam: [step] })

  // SeenState is the state before the change, not the wanted one: true asks to open a finished
  // step.
  const mark = (SeenState: boolean) =>
    admin.call<object>('PUT', `/api/CostPro/${ID}/CostProjectWorkTaskProgress/ParamUpdate`, { TaskID, ParamID, SeenState })
  expect((await mark(true)).data).toMatchObject({ IsComplete: false, CompleteDate: null })
  // Another user has marked it at the same time.
  expect((await mark(true)).status).toBe(409)
  expect((await mark(false)).data).toMatchObject({ IsComplete: true, CompleteDate: '2026-05-01T10:00:00' })
})
