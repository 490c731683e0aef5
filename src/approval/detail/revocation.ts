import { reactive } from 'vue'
import { cancelPost } from '@/api/ApprovalFormList'
import { once } from '@/common/once'
import { isRunning } from '@/entities/approvalStates'
import type { FormValues } from '@/forms/formList/fields'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import { showConfirm } from '@/runtime/dialogs'
import { useUser } from '@/store/user'
import { hostLabel } from '../host'
import type { Abilities } from './abilities'
import type { Approval } from './approval'
import type { Decision } from './decision'

/** Returns the function that revokes an approval, after the user has confirmed it or entered a reason. */
export function useRevocation(
  { reason }: Abilities,
  send: Decision['send'],
  onRevoked: () => void
): (approval: Approval) => Promise<unknown> {
  type Sent = Parameters<typeof cancelPost>[0]
  const post = once((sent: Sent) => send(() => cancelPost({ Host: hostLabel(), ...sent }), '撤销成功', onRevoked))
  const values = reactive<FormValues>({})
  return async ({ InstanceID: ID, ApplyUserID, InstanceAuditStatus }) => {
    // An approval that has been completed meanwhile is only revoked once the user has seen that.
    const shown = { ID, SeenState: isRunning(InstanceAuditStatus) }
    if (!reason) {
      const isSure = await showConfirm({ caption: '温馨提示！', title: '是否确定撤销该审批?', confirmText: '撤销', danger: true })
      return isSure && post(shown)
    }
    const required = ApplyUserID !== useUser().UserID
    const errTips = '未填写撤回原因，无法撤销该审批！'
    return openFormDialog({
      title: '撤回审批',
      confirmText: '撤销',
      danger: true,
      fields: [{ code: 'RevokeReason', label: '撤回原因', el: 'textArea', placeholder: '请输入撤回原因', required, errTips }],
      values,
      save: ({ RevokeReason }) => post({ ...shown, RevokeReason })
    })
  }
}
