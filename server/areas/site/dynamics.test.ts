/*
 * Starts a server with three users and checks through HTTP calls who may change posts, comments
 * and likes, and how photos get their watermark. The users and the project are set up once and
 * shared, while each test creates its own records. Posts are mostly read back through the parser
 * of the entity, so the checks see lists rather than JSON text. Watermarks are added after the
 * response, so their test has to poll.
 */
import sharp from 'sharp'
import { beforeAll, expect, test } from 'vitest'
import { type DynamicComment, readPost } from '@/entities/dynamic'
import type { FileRecord } from '@/entities/file'
import { type Caller, startServer } from '../../testing'

/**
 * Fixed, because it serves in the URLs and also as the scope of the direct insert in the last
 * test.
 */
const project = '11111111-2222-4333-8444-555555555555'
const feed = `/api/Pro/${project}/ProjectDynamic`

let author: Caller
let admin: Caller
let boss: Caller

// The order matters: logging in needs the running server, and adding the project needs the users
// who have logged in.
beforeAll(async () => {
  const server = await startServer()
  ;[author, admin, boss] = await Promise.all([server.logIn('site'), server.logIn('admin'), server.logIn('boss')])
  // The admin isn't named here, yet the first test expects the admin to like and comment too.
  server.addProject(project, author, boss)
})

const publish = async (post: object, query = '') => (await author.call<{ ID: string }>('POST', feed + query, post)).data
const read = async (id: string) => readPost((await author.call('GET', `${feed}/${id}`)).data)

test('all members can like and comment on a post, but delete only their own posts, comments and likes', async () => {
  // The post arrives with a like by somebody else and with tags that are split by two different
  // marks. The like must be discarded, and the tags must become a list of three.
  const { ID: id } = await publish({
    Content: '顶板开始浇筑',
    tag: '主体结构，混凝土、夜间',
    LikeUserInfo: '[{"UserID":"x","UserName":"x"}]'
  })
  const post = `${feed}/${id}`
  expect(await read(id)).toMatchObject({ Tag: ['主体结构', '混凝土', '夜间'], LikeUserInfo: [], ProjectDynamicComments: [] })

  const liker = { UserID: admin.UserID, UserName: 'admin' }
  // Liking twice must leave a single like.
  for (const bol of [true, true]) {
    const { data } = await admin.call<string>('POST', `${post}/Like?bol=${bol}`, { bol })
    expect(JSON.parse(data)).toEqual([liker])
  }

  // Read after the likes but before the comments. The later edit therefore names a revision from
  // before the comments, and must still succeed without removing them.
  const { Revision } = await author.get<{ Revision: string }>(post)
  const question = await admin.call<DynamicComment>('POST', `${post}/Comment`, { Content: '试块留了几组？' })
  const reply = { ClientKey: 'sent twice', Content: '两组', ReplyToUserID: admin.UserID }
  await boss.call('POST', `${post}/Comment`, reply)
  // The same ClientKey marks this as a repeat of the previous call. Only one reply may be stored,
  // as the list of two comments below confirms.
  const answer = await boss.call<DynamicComment>('POST', `${post}/Comment`, reply)
  expect(answer.data).toMatchObject({ ProjectDynamic: { ID: id } })
  expect((await boss.call('POST', `${post}/Comment`, { Content: ' ' })).status).toBe(400)

  // The author's phone sends an old version, without the new likes and comments. They stay.
  const edit = { Content: '顶板浇筑完成', LikeUserInfo: '[]', ProjectDynamicComments: [], BaseRevision: Revision }
  expect((await author.call('PUT', post, edit)).status).toBe(200)
  const changed = await read(id)
  expect(changed).toMatchObject({ Content: '顶板浇筑完成', LikeUserInfo: [liker] })
  // The question named no addressee, so it counts as a reply to the post's author.
  expect(changed.ProjectDynamicComments.map(({ Content, ReplyToUserInfo }) => [Content, ReplyToUserInfo.UserName])).toEqual([
    ['两组', 'admin'],
    ['试块留了几组？', 'site']
  ])

  expect((await boss.call('DELETE', `${post}/Comment/${question.data.ID}`)).status).toBe(403)
  expect((await boss.call('PUT', post, { Content: '改' })).status).toBe(403)
  expect((await boss.call('DELETE', post)).status).toBe(403)
  expect((await admin.call<DynamicComment>('DELETE', `${post}/Comment/${question.data.ID}`)).data.ID).toBe(question.data.ID)
  await admin.call('POST', `${post}/Like?bol=false`, {})
  expect(await read(id)).toMatchObject({ LikeUserInfo: [], ProjectDynamicComments: [{ Content: '两组' }] })
  const { Revision: last } = await author.get<{ Revision: string }>(post)
  // This comment makes the revision that was just read out of date. Deleting with it must fail
  // with 409, while a deletion that names no revision goes through.
  await admin.call('POST', `${post}/Comment`, { Content: '养护到几号？' })
  expect((await author.call('DELETE', `${post}?BaseRevision=${last}`)).status).toBe(409)
  expect((await author.call('DELETE', post)).status).toBe(200)
})

test('photos of a post are visible at once, and get their watermark later, also if a retry has fewer of them', async () => {
  const upload = async (name: string, height: number) => {
    const bytes = await sharp({ create: { width: 40, height, channels: 3, background: name } })
      .jpeg()
      .toBuffer()
    const form = new FormData()
    form.set('file', new File([new Uint8Array(bytes)], `${name}.jpg`, { type: 'image/jpeg' }))
    return (await author.call<FileRecord>('POST', '/api/File', form)).data
  }
  const [photo, other, mark] = [await upload('red', 30), await upload('green', 30), await upload('blue', 10)]
  // Both calls share a ClientKey, so the second is a retry that must return the same post.
  const publishMarked = (...photos: FileRecord[]) =>
    publish(
      { ClientKey: 'marked', Content: '浇筑', Original: JSON.stringify(photos), Watermarking: JSON.stringify([mark]) },
      '?logo=true&location=1&watermark=true&num=1'
    )
  const post = await publishMarked(photo, other)
  expect(readPost(post).AnnexFile).toEqual([photo, other])
  const shown = async () => (await read(post.ID)).AnnexFile
  // This also holds for an empty list, which is why the names are checked after each poll.
  const isMarked = async () => !(await shown()).some(({ FileID }) => [photo, other].some(original => original.FileID === FileID))
  const names = async () => (await shown()).map(({ FileName }) => FileName)
  await expect.poll(isMarked).toBe(true)
  expect(await names()).toEqual(['red', 'green'])

  // The author has removed a photo before the retry.
  expect((await publishMarked(other)).ID).toBe(post.ID)
  await expect.poll(isMarked).toBe(true)
  expect(await names()).toEqual(['green'])
})

test.each(['ProjectOtherTaskReply', 'ProjectOnlineMeetingSignIn', 'ProjectOnlineMeetingDynamic', 'ProjectModelCommentReply'])(
  "nobody changes or deletes another user's %s",
  async entity => {
    const { newID, table } = await import('../../rows')
    // Inserted directly into the table, so that the record has the author as its creator without a
    // request.
    const { ID } = table(entity).insert(project, { ID: newID(), CreatedBy: author.UserID, Content: '已到场' })
    const path = `/api/Pro/${project}/${entity}/${ID}`
    expect((await boss.call('PUT', path, { Content: '未到场' })).status).toBe(403)
    expect((await boss.call('DELETE', path)).status).toBe(403)
    expect((await author.call('DELETE', path)).status).toBe(200)
  }
)
