import { cancelPost } from '@/api/ApprovalFormList'
import { once } from '@/common/once'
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
  { InstanceID: ID, ApplyUserID }: Approval,
  { reason }: Abilities,
  send: Decision['send'],
  onRevoked: () => void
): () => Promise<unknown> {
  const post = once((entered: FormValues) => send(() => cancelPost({ ID, Host: hostLabel(), ...entered }), '撤销成功', onRevoked))
  return async () => {
    if (!reason) {
      const isSure = await showConfirm({ caption: '温馨提示！', title: '是否确定撤销该审批?', confirmText: '撤销', danger: true })
      return isSure && post({})
    }
    const required = ApplyUserID !== useUser().UserID
    const errTips = '未填写撤回原因，无法撤销该审批！'
    return openFormDialog({
      title: '撤回审批',
      confirmText: '撤销',
      danger: true,
      fields: [{ code: 'RevokeReason', label: '撤回原因', el: 'textArea', placeholder: '请输入撤回原因', required, errTips }],
      save: ({ RevokeReason }) => post({ RevokeReason })
    })
  }
}
