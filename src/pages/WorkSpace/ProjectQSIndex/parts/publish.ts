/*
 * Asks for a deadline and the responsible people in a dialog, then publishes an issue with them.
 * The caller supplies the issue through a function that runs only when the user confirms, so an
 * unsaved one can be stored at that moment and cancelling leaves nothing behind.
 */
import { PostQSProblem } from '@/api/ProjectQSIndex'
import { actOn } from '@/common/actOn'
import { emitChange } from '@/common/changes'
import type { Issue } from '@/entities/issue'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import type { PickedMember } from '@/forms/pickers/members'
import type { PageContext } from '@/shapes/pageContext'

/** Opens a form for the deadline and the people who fix an issue, and publishes it. `getIssue` may have to save it first. */
export const publish = (
  { project: projectID, token: NavToken }: PageContext,
  getIssue: () => Promise<Issue | undefined>
): Promise<boolean> =>
  openFormDialog({
    title: '发布问题',
    confirmText: '发布',
    decides: true,
    fields: [
      { code: 'Deadline', label: '整改期限', el: 'date', required: false },
      {
        code: 'QSProblemMembers',
        label: '责任人',
        el: 'OrzMemberList',
        apiType: 'ProSysUser',
        ProjectID: projectID,
        type: 'checkbox',
        title: '选择人员',
        placeholder: '请选择'
      }
    ],
    // Only false means that nothing was published; after a publication the function ends without a
    // value.
    async save({ Deadline, QSProblemMembers }) {
      const issue = await getIssue()
      // No issue means that the caller couldn't provide one, so no request is sent.
      if (!issue) return false
      // An empty sponsor becomes undefined, but an empty deadline becomes an explicit null. Of
      // each person, just three properties are sent, with the avatar as JSON text.
      await actOn(issue, ({ ID: id, Sponsor }) =>
        PostQSProblem({
          projectID,
          id,
          navtoken: NavToken,
          Sponsor: Sponsor || undefined,
          Deadline: Deadline || null,
          QSProblemMembers: (QSProblemMembers as PickedMember[]).map(({ UserID, UserName, Avatar }) => ({
            UserID,
            UserName,
            Avatar: JSON.stringify(Avatar)
          }))
        })
      )
      // Announced here so that callers needn't do it themselves.
      emitChange({ kind: 'stale', id: issue.ID })
    }
  })
