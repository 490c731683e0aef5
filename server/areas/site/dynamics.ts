/**
 * Posts from the site and about meetings. All members of the project can read, like and comment on them; only their authors can edit them.
 */
import { files, people } from '@/entities/codecs'
import { dynamic } from '@/entities/dynamic'
import type { FileRecord } from '@/entities/file'
import { area, type Fields, type RequestContext, type Rules, withoutGuard } from '../../area'
import { now } from '../../clock'
import { createStampedCopy, type StampPlace } from '../../files'
import { throwHttpError } from '../../httpError'
import { personText, type User, users } from '../../people'
import { newID, type Row, table } from '../../rows'
import { mustBeAuthor } from '../../saving'

interface Written extends Row {
  CreatedBy: string
  CreatedUserInfo: string
}
interface Comment extends Written {
  Content: string
  CreatedTime: string
  ReplyToUserInfo: string
}
/**
 * Comments are stored as a list within the post, so adding or removing one updates the post
 * itself. Likes are kept as JSON text.
 */
interface Post extends Written {
  LikeUserInfo?: string
  ProjectDynamicComments?: Comment[]
  Pictures?: string
  /** Photos that need the watermark. */
  Original?: string
  Watermarking?: string
}
const posts = table<Post>(dynamic.name)

/**
 * Removes the user's like before adding it again, so a repeated request can't count twice. If A
 * and B like a post, A's request with `bol=true` gives B, A; with another value it leaves B.
 */
function like(post: Post, { user, query }: RequestContext): string {
  const others = people.read(post.LikeUserInfo).filter(({ UserID }) => UserID !== user.ID)
  const likers = query('bol') === 'true' ? [...others, { UserID: user.ID, UserName: user.UserName }] : others
  const LikeUserInfo = JSON.stringify(likers)
  posts.update(post.ID, { LikeUserInfo })
  return LikeUserInfo
}

const commentsOf = ({ ProjectDynamicComments = [] }: Post): Comment[] => ProjectDynamicComments

/** Newest comment first. */
function comment(post: Post, { user, body }: RequestContext): Comment & Fields {
  const Content = String(body.Content ?? '').trim() || throwHttpError('评论不能为空！！')
  // Without a known addressee, the comment is a reply to the post's author.
  const addressee = users.find(String(body.ReplyToUserID ?? ''))
  const added: Comment = {
    ID: newID(),
    Content,
    CreatedTime: now(),
    CreatedBy: user.ID,
    CreatedUserInfo: personText(user),
    ReplyToUserInfo: addressee ? personText(addressee) : post.CreatedUserInfo
  }
  posts.update(post.ID, { ProjectDynamicComments: [added, ...commentsOf(post)] })
  return { ...added, ProjectDynamic: { ID: post.ID } }
}

function removeComment(post: Post, id: string, call: RequestContext): Comment {
  const found = commentsOf(post).find(({ ID }) => ID === id) ?? throwHttpError('该评论不存在或已被删除', 404)
  // The route lifts the guard of the post, so the comment's own author is checked here.
  mustBeAuthor(found, call)
  posts.update(post.ID, { ProjectDynamicComments: commentsOf(post).filter(other => other !== found) })
  return found
}

/**
 * The order counts: the same photos in another order give a different text.
 */
const idsOf = (pictures: unknown): string =>
  files
    .read(pictures)
    .map(({ FileID }) => FileID)
    .join()

/** Adds the watermark to a post's photos in the background. Until then, they are shown without it. */
async function addWatermark({ ID, Original, Watermarking }: Post, user: User, place: StampPlace): Promise<void> {
  // Only the first watermark is used. Without one, the photos stay as they are.
  const [mark] = files.read(Watermarking)
  if (!mark) return
  // Keeps the order of the originals. If one copy fails, none is stored and the post keeps its
  // unmarked photos.
  const photos: FileRecord[] = await Promise.all(
    files.read(Original).map(({ FileID }) => createStampedCopy(user, FileID, mark.FileID, place))
  )
  // The author may have changed the photos meanwhile, or deleted the post.
  const post = posts.find(ID)
  // If red and green were sent and a retry has left only green, the first run finds "green"
  // instead of "red,green" and writes nothing. The run of the retry then stores its own copy.
  if (post && idsOf(post.Pictures) === idsOf(Original)) posts.update(ID, { Pictures: JSON.stringify(photos) })
}

const site: Rules<Post> = {
  fields: dynamic.fields,
  guard: mustBeAuthor,
  additions: ['ProjectDynamicComments'],
  // Likes and comments are taken from the stored post, or start empty for a new one, so whatever
  // the form sends for them has no effect.
  beforeSave(post, { user, query }, old) {
    const { LikeUserInfo = '[]', ProjectDynamicComments = [] } = old ?? {}
    if (query('watermark') !== 'true') return { LikeUserInfo, ProjectDynamicComments }
    // Not awaited, so that saving doesn't wait for the images. The catch is needed because no
    // caller would receive the error.
    addWatermark(post, user, query('num') === '1' ? 'below' : 'over').catch(console.error)
    return { LikeUserInfo, ProjectDynamicComments, Pictures: post.Original }
  }
}

/**
 * Liking and commenting are open to members other than the author, so these actions lift the guard
 * that editing and deleting a post keep.
 */
export default [
  area(posts, {
    ...site,
    actions: {
      'POST {ID}/Like': withoutGuard(({ record, ...call }) => like(record, call)),
      'POST {ID}/Comment': withoutGuard(({ record, ...call }) => comment(record, call)),
      'DELETE {ID}/Comment/{comment}': withoutGuard(({ record, comment: id, ...call }) => removeComment(record, id, call))
    }
  }),
  area(table<Written>('ProjectOnlineMeetingDynamic'), { guard: mustBeAuthor }),
  area(table<Written>('ProjectCurrencyMeetingDynamic'), { guard: mustBeAuthor, publicBy: 'ProjectCurrencyMeeting_ID' })
]
