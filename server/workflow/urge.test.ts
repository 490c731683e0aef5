/*
 * Sends reminders under a clock that the test sets, to pin the pause between them, who may get
 * one, and that a repeated reading is recorded once.
 */
import { expect, test, vi } from 'vitest'
import { project, setUpApprovals } from './testing'

test('a user can be reminded of a record again only after three minutes', async () => {
  const { admin, site, boss, server } = await setUpApprovals()
  const minutes = `/api/Pro/${project}/ProjectMeetingSummary`
  const { data: record } = await site.call<{ ID: string }>('POST', minutes, { Title: '例会' })
  const urge = async (who: { UserID: string }) => (await site.call('POST', `${minutes}/${record.ID}/Reminders?userID=${who.UserID}`)).status

  vi.setSystemTime('2026-03-02T01:00:00Z')
  const stranger = server.people.users.insert('', { ID: server.rows.newID(), UserName: '外人' })
  // The pause counts for each person, so `admin` can be reminded right after `boss`. The last user
  // is outside the project and is refused.
  expect([await urge(boss), await urge(boss), await urge(admin), await urge({ UserID: stranger.ID })]).toEqual([200, 400, 200, 400])
  // Exactly three minutes still count as recent, because the limit is inclusive; one second more
  // ends the pause.
  vi.setSystemTime('2026-03-02T01:03:00Z')
  expect(await urge(boss)).toBe(400)
  vi.setSystemTime('2026-03-02T01:03:01Z')
  expect(await urge(boss)).toBe(200)
  vi.useRealTimers()
  const told = await site.get<{ SystemNoticeReceivers: { UserID: string }[] }[]>(`/api/SystemNotice/RecordID/${record.ID}`)
  // Refused reminders leave no notice behind.
  expect(told.map(({ SystemNoticeReceivers: [to] }) => to?.UserID)).toEqual([boss.UserID, admin.UserID, boss.UserID])

  await boss.call('POST', `${minutes}/${record.ID}/Readed`)
  const { data } = await boss.call<{ data: { Readable: string } }>('POST', `${minutes}/${record.ID}/Readed`)
  expect(JSON.parse(data.data.Readable)).toEqual([{ UserID: boss.UserID }])
})
