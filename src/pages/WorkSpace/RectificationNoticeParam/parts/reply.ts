/*
 * Lets a user answer a notice from a dialog, once and for good. Saving goes through a
 * confirmation, then the request, then a change event that marks the notice as stale. If somebody
 * else was faster, the request fails as outdated, and a fresh look at the server decides whether
 * that is the reason.
 */
import { addReply, getNoticeList } from '@/api/RectificationNotice'
import { emitChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import type { Rectification } from '@/entities/rectification'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import { showConfirm } from '@/runtime/dialogs'
import type { Action } from '@/shapes/area/area'
import { isOutdated } from '@/utils/request'
import { guid, where } from '@/utils/where'

/** A notice is answered once. */
export const reply: Action<Rectification> = {
  text: '回复',
  // Judges by the record at hand, which may be older than the server's. The check after a failed
  // save covers that gap.
  refuse: ({ IsReply }) => IsReply && '当前数据已经回复！',
  async run({ ID }, { project: projectID }) {
    // Asks for this one notice again, instead of relying on the record that the page has loaded.
    async function isAnswered(): Promise<boolean> {
      const rows = await getNoticeList({ ProjectInfo_ID: projectID, where: where`ID=${guid(ID)}` }, { quiet: true })
      return rows.some(row => row.ID === ID && row.IsReply)
    }
    const replied = await openFormDialog({
      title: '回复',
      decides: true,
      fields: [{ code: 'ReplyContent', el: 'textArea', height: '96px', placeholder: '请输入', required: false }],
      // Returning false keeps the dialog open with its text, both when the user declines the
      // confirmation and when another reply came first.
      async save({ ReplyContent }) {
        if (!(await showConfirm({ caption: '温馨提示！', title: '回复后将无法修改！', confirmText: '回复' }))) return false
        try {
          await addReply({ projectID, id: ID, ReplyContent })
        } catch (error) {
          // The server is asked only after an outdated error. Other errors, and an outdated one
          // without a reply behind it, go on to the caller.
          if (!isOutdated(error) || !(await isAnswered())) throw error
          // There won't be another dialog for the text: this one stays open, so that the user can copy it.
          $tip.toast('他人已回复，您的内容未提交，可复制后退出', undefined, 'none', 3000)
          return false
        }
        // Reached only after the reply was accepted, so a failed attempt announces no change.
        emitChange({ kind: 'stale', id: ID })
      }
    })
    // A cancelled dialog ends without a message.
    if (replied) $tip.toast('回复成功')
  }
}
