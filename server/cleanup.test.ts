/*
 * Checks that a cleanup removes what is old and unused, and keeps what is recent or still referred
 * to. The test creates sessions, handled requests, uploads and scaled pictures, sets the times of
 * some back by hand, runs `cleanUp` once and looks at what is left.
 */
import { existsSync, readdirSync, utimesSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { startServer } from './testing'

test('sessions, responses to writes, uploads and scaled pictures go after a while without use', async () => {
  const { seed } = await import('./seeds')
  seed()
  const server = await startServer()
  const { cleanUp } = await import('./cleanup')
  const { filesFolder } = await import('./dataFile')
  const files = server.rows.table('File')
  const [site, boss] = [await server.logIn('site'), await server.logIn('boss')]
  const upload = async (name: string) => {
    const form = new FormData()
    form.set('file', new File([name], name))
    return (await site.call<{ FileID: string }>('POST', '/api/File', form)).data
  }
  const [saved, unused, recent, late] = [await upload('saved'), await upload('unused'), await upload('recent'), await upload('late')]
  // `recent` keeps its real time and must survive although no record refers to it. `unused` is old
  // and must go.
  for (const { FileID } of [saved, unused, late]) files.update(FileID, { CreatedTime: '2020-01-01T08:00:00' })
  await site.call('POST', '/api/Calendar', { Title: '例会', AnnexFile: JSON.stringify([saved]) })

  const [picture] = files.all().filter(({ ContentType }) => ContentType === 'image/jpeg')
  // Each width leaves a copy of its own, named after the picture's ID.
  for (const width of [120, 240]) await server.fetch(`/api/File/${picture?.ID}?width=${width}`)
  const copies = () => readdirSync(filesFolder).filter(name => name.startsWith(`${picture?.ID}-`))
  expect(copies()).toHaveLength(2)
  // Sets the file's times to 1970, so that one copy counts as unused and the other stays.
  utimesSync(join(filesFolder, copies()[0] ?? ''), 0, 0)

  const sessions = server.rows.table('Session')
  const old = sessions.all().find(({ UserID }) => UserID === boss.UserID)
  sessions.update(old?.ID ?? '', { CreatedTime: '2020-01-01T08:00:00' })

  const writes = server.rows.table('HandledRequest')
  for (const ClientKey of ['old', 'new']) await site.call('POST', '/api/Calendar', { Title: '验收', ClientKey })
  const [write] = writes.all(site.UserID)
  writes.update(write?.ID ?? '', { Time: '2020-01-01T08:00:00' })

  // The records are searched in steps. A form saves an old upload meanwhile, in a record that was searched already.
  const cleaning = cleanUp()
  // `cleanUp` has started but isn't awaited yet, so this write falls into its run. `late` is old
  // and had no reference before.
  server.people.users.update(site.UserID, { Avatar: JSON.stringify([late]) })
  await cleaning
  expect([saved, unused, recent, late].map(({ FileID }) => existsSync(join(filesFolder, FileID)))).toEqual([true, false, true, true])
  expect(copies()).toHaveLength(1)
  expect(writes.all(site.UserID)).toHaveLength(1)
  // The session of `boss` was set back and must be gone, while `site` stays signed in.
  expect([(await boss.call('GET', '/api/Calendar')).status, (await site.call('GET', '/api/Calendar')).status]).toEqual([401, 200])
})
