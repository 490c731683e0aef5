import { type Codec, files, minute, people, person, text } from './codecs'
import { entity } from './entity'
import { parseList } from './json'
import type { Person } from './user'

export interface DynamicComment {
  ID: string
  Content: string
  CreatedTime: string
  CreatedUserInfo: Person
  /** Whom it answers; the post's author where it answers the post. */
  ReplyToUserInfo: Person
}

const comments: Codec<DynamicComment[]> = {
  read: held =>
    parseList<Record<keyof DynamicComment, unknown>>(held).map(comment => ({
      ID: text.read(comment.ID),
      Content: text.read(comment.Content),
      CreatedTime: minute.read(comment.CreatedTime),
      CreatedUserInfo: person.read(comment.CreatedUserInfo),
      ReplyToUserInfo: person.read(comment.ReplyToUserInfo)
    })),
  write: list => list,
  show: list => list.map(({ Content }) => Content).join('，')
}

/** Tags are typed into one field, parted by whatever comes to hand. */
const tags: Codec<string[]> = {
  read: held =>
    text
      .read(held)
      .split(/[,，、._]/)
      .map(tag => tag.trim())
      .filter(Boolean),
  write: list => list.join(','),
  show: list => list.join(',')
}

/** A short post from the site. */
export const dynamic = entity('ProjectDynamic', {
  DynamicCategory: text,
  Content: text,
  Tag: tags,
  Location: text,
  Pictures: files,
  Videos: files,
  Voices: files,
  /** Photos that are to bear the watermark; the server puts them among the pictures when they do. */
  Original: files,
  Watermarking: files,
  LikeUserInfo: people,
  ProjectDynamicComments: comments
})

/** A post as the feed shows it, with all its files in one list. Posts about meetings have that list already. */
export function readPost(held: unknown) {
  const post = dynamic.read(held)
  return { ...post, AnnexFile: [...post.AnnexFile, ...post.Pictures, ...post.Videos, ...post.Voices] }
}
export type Post = ReturnType<typeof readPost>
