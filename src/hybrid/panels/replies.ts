import type { ModelNote, ModelReply } from '@/api/ModelViewer'

/** What others have answered to a note, the newest first. */
export const repliesOf = ({ ProjectModelCommentReplies }: ModelNote): ModelReply[] =>
  (ProjectModelCommentReplies ?? []).toSorted((a, b) => b.CreatedTime.localeCompare(a.CreatedTime))
