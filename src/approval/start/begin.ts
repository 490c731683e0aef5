import { SystemWorkFlowInstance } from '@/api/ApprovalFormList'
import { emitChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import { ApiError, errorText } from '@/utils/request'
import { isEditConflict, isOutdated } from '@/utils/request/error'
import { hostLabel } from '../host'

/**
 * Starts an approval. If that fails, shows the reason: the user can try again ("failed"), or the record has changed or was already sent
 * into an approval ("outdated"), and open pages fetch it again.
 */
export async function begin(approval: { PrimaryKeyValue: string; [field: string]: unknown }): Promise<'started' | 'failed' | 'outdated'> {
  $tip.loading('提交中...')
  try {
    const instance = await SystemWorkFlowInstance({ ...approval, Host: hostLabel() }, { quiet: true })
    if (!instance) throw new Error('审批发起失败，请稍后重试！')
    emitChange({ kind: 'stale', id: approval.PrimaryKeyValue })
    return 'started'
  } catch (error) {
    // If the session has expired, the login page says so.
    if (!(error instanceof ApiError && error.status === 401))
      $tip.toast(isEditConflict(error) ? '该数据刚被他人修改，请核对后再发起审批' : errorText(error))
    if (!isOutdated(error)) return 'failed'
    emitChange({ kind: 'stale', id: approval.PrimaryKeyValue })
    return 'outdated'
  } finally {
    $tip.loaded()
  }
}
