import { type Codec, dateTime, files, people, person, rows, text } from './codecs'
import { defineEntity } from './entity'

const comments = rows(
  {
    ID: text,
    Content: text,
    CreatedTime: dateTime,
    CreatedUserInfo: person,
    /** Whom it answers; the post's author where it answers the post. */
    ReplyToUserInfo: person
  },
  'list'
)
export type DynamicComment = ReturnType<typeof comments.read>[number]

/** Tags are typed into one field, parted by whatever comes to hand. */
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
  /** Photos that are to bear the watermark; the server puts them among the pictures when they do. */
  Original: files,
  Watermarking: files,
  LikeUserInfo: people,
  ProjectDynamicComments: comments
})

/** A post as the feed shows it, with all its files in one list. Posts about meetings have that list already. */
export function readPost(raw: unknown) {
  const post = dynamic.read(raw)
  return { ...post, AnnexFile: [...post.AnnexFile, ...post.Pictures, ...post.Videos, ...post.Voices] }
}
export type Post = ReturnType<typeof readPost>
