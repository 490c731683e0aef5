import { type Codec, dateTime, files, people, person, rows, text } from './codecs'
import { defineEntity } from './entity'

const comments = rows(
  {
    ID: text,
    Content: text,
    CreatedTime: dateTime,
    CreatedUserInfo: person,
    /** The author of the comment or post to which this comment replies. */
    ReplyToUserInfo: person
  },
  'list'
)
export type DynamicComment = ReturnType<typeof comments.read>[number]

/** The user types all tags into one field, and separates them with different characters. */
const tags: Codec<string[]> = {
  read: raw =>
    text
      .read(raw)
      .split(/[,，、._]/)
      .map(tag => tag.trim())
      .filter(Boolean),
  write: list => list.join(','),
  show: list => list.join(',')
}

/** A short post from the site. */
export const dynamic = defineEntity('ProjectDynamic', {
  DynamicCategory: text,
  Content: text,
  Tag: tags,
  Location: text,
  Pictures: files,
  Videos: files,
  Voices: files,
  /** Photos that still need the watermark. The server then moves them to `Pictures`. */
  Original: files,
  Watermarking: files,
  LikeUserInfo: people,
  ProjectDynamicComments: comments
})

/** Reads a post, and puts all its files into one list for the feed. Posts about meetings already have that list. */
export function readPost(raw: unknown) {
  const post = dynamic.read(raw)
  return { ...post, AnnexFile: [...post.AnnexFile, ...post.Pictures, ...post.Videos, ...post.Voices] }
}
export type Post = ReturnType<typeof readPost>
