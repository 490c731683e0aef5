/*
 * Follows one rectification notice from its creation to an edit after its reply, with the clock
 * set to a fixed day. Issues are created first, because a notice collects the matching ones at the
 * moment it is saved. The later requests depend on each other: the check date can move only until
 * the reply is stored.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { type Caller, startServer } from '../../testing'

const project = '21111111-2222-4333-8444-555555555555'
const api = `/api/Pro/${project}`
const today = '2026-03-02'
interface Notice {
  ID: string
  QSProblems: { Title: string }[]
  Message?: string
}

let admin: Caller
beforeAll(async () => {
  // Must happen before the issues are created, since their creation day decides which notice
  // includes them.
  vi.setSystemTime(`${today}T01:00:00Z`)
  const { addProject, logIn } = await startServer()
  admin = await logIn('admin')
  addProject(project)
})
afterAll(() => void vi.useRealTimers())

test('a rectification notice includes the published issues of its check, and keeps its only reply when it is edited', async () => {
  // Only the first issue is both published and of the type that the notice asks for; each of the
  // others fails one condition.
  for (const [Title, QSType, published] of [
    ['临边无防护', '安全', true],
    ['配电箱未上锁', '安全', false],
    ['蜂窝麻面', '质量', true]
  ]) {
    const { data } = await admin.call<{ ID: string }>('POST', `${api}/ProjectQS/CreateQSProblem`, { Title, QSType })
    const people = { QSProblemMembers: [{ UserID: admin.UserID }] }
    if (published) await admin.call('POST', `${api}/ProjectQS/${data.ID}/PostQSProblem`, people)
  }
  // A single day in BeginEndDate serves as both start and end of the range.
  const make = async (day: string) => {
    const sent = { BeginEndDate: [day], RectificationNotice: { Name: '周检查', QSType: '安全', CheckDate: day }, ProjectState: 0 }
    return (await admin.call<Notice>('POST', `${api}/RectificationNotice/RectificationNoticeRelationQS`, sent)).data
  }
  expect((await make('2020-01-01')).QSProblems).toEqual([])
  const notice = await make(today)
  expect(notice).toMatchObject({ QSProblems: [{ Title: '临边无防护' }], IsReply: false })

  const at = `${api}/RectificationNotice/${notice.ID}`
  // The issues belong to the day of the check, until somebody has replied to them.
  expect((await admin.call('PUT', at, { CheckDate: '2020-01-01' })).data).toMatchObject({ QSProblems: [] })
  // Moving the date back collects the issue again, so the empty list before wasn't final.
  expect((await admin.call('PUT', at, { CheckDate: today })).data).toMatchObject({ QSProblems: [{ Title: '临边无防护' }] })
  expect((await admin.call('PUT', `${at}/Reply`, { ReplyContent: '已整改' })).data).toMatchObject({ IsReply: true, ReplyContent: '已整改' })
  expect(await admin.call('PUT', `${at}/Reply`, {})).toEqual({ status: 409, data: { Message: '当前数据已经回复！' } })
  expect((await admin.call<Notice>('PUT', at, { CheckDate: '2020-01-01' })).data.Message).toBe('该通知单已回复，不能再修改检查日期')
  // An edit that is based on the version before the reply.
  const changed = await admin.call('PUT', at, { ...notice, Name: '月检查' })
  // The notice was read before the reply and still says that there is none, but the stored reply
  // wins. Its check date equals the stored one, so the edit isn't refused.
  expect(changed.data).toMatchObject({ Name: '月检查', IsReply: true, ReplyContent: '已整改', QSProblems: [{ Title: '临边无防护' }] })
})
