/** The parts of a note on the model: its pictures, and what others have replied. */
import type { ModelNote, ModelReply } from '@/api/ModelViewer'
import { baseUrl } from '@/store/keys'

/** The replies to a note, newest first. */
export const repliesOf = ({ ProjectModelCommentReplies }: ModelNote): ModelReply[] =>
  (ProjectModelCommentReplies ?? []).toSorted((a, b) => b.CreatedTime.localeCompare(a.CreatedTime))

const fileUrl = (project: string, path: string): string => `${baseUrl.value}/api/Pro/${project}/${path}`
/** The URL of the view on which a note was drawn. */
export const noteImage = (project: string, { ID }: ModelNote): string => fileUrl(project, `ProjectModelViewport/${ID}/GraffitiImg`)
/** The URL of a reply's picture; `undefined` if it has none. */
export const replyImage = (project: string, { ID, hasPic }: ModelReply): string | undefined =>
  hasPic ? fileUrl(project, `ProjectModelCommentReply/${ID}/OriginalImg`) : undefined
