import { SystemWorkFlowInstance } from '@/api/ApprovalFormList'
import { emitChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import { ApiError, errorText } from '@/utils/request'
import { hostLabel } from '../host'

/** Starts an approval. If that fails, shows the reason and resolves to `false`. */
export async function begin(approval: { PrimaryKeyValue: string; [field: string]: unknown }): Promise<boolean> {
  $tip.loading('提交中...')
  try {
    const instance = await SystemWorkFlowInstance({ ...approval, Host: hostLabel() }, { quiet: true })
    if (!instance) throw new Error('审批发起失败，请稍后重试！')
    emitChange({ kind: 'stale', id: approval.PrimaryKeyValue })
    return true
  } catch (error) {
    // If the session has expired, the login page says so.
    if (!(error instanceof ApiError && error.status === 401)) $tip.toast(errorText(error))
    return false
  } finally {
    $tip.loaded()
  }
}
