/*
 * Loads one form by the ID in the query and shows its FormData as rich content.
 */
import { getProjectForm, IsReadProjectForm } from '@/api/ProjectForm'
import { emitChange } from '@/common/changes'
import { recordID } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'

/** The content of a form. Opening it marks it as read. */
export default defineSheet({
  title: '签证单详情',
  // The read mark isn't awaited, so it doesn't delay the content. The change is announced only
  // after the mark has succeeded, and an empty answer marks nothing.
  async load({ project: ProjectInfo_ID, query }) {
    const id = recordID(query)
    const form = await getProjectForm({ ProjectInfo_ID, id })
    if (form) void IsReadProjectForm({ ProjectInfo_ID, id }).then(() => emitChange({ kind: 'stale', id }))
    return form
  },
  blocks: [{ rich: 'FormData', always: true }]
})
