import { addReply } from '@/api/RectificationNotice'
import { emitChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import type { Rectification } from '@/entities/rectification'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import { showConfirm } from '@/runtime/dialogs'
import type { Action } from '@/shapes/area/area'

/** A notice is answered once. */
export const reply: Action<Rectification> = {
  text: '回复',
  refuse: ({ IsReply }) => IsReply && '当前数据已经回复！',
  async run({ ID }, { project: projectID }) {
    const replied = await openFormDialog({
      title: '回复',
      decides: true,
      fields: [{ code: 'ReplyContent', el: 'textArea', height: '96px', placeholder: '请输入', required: false }],
      async save({ ReplyContent }) {
        if (!(await showConfirm({ caption: '温馨提示！', title: '回复后将无法修改！', confirmText: '回复' }))) return false
        await addReply({ projectID, id: ID, ReplyContent })
        emitChange({ kind: 'stale', id: ID })
      }
    })
    if (replied) $tip.toast('回复成功')
  }
}
