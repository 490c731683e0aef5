import { cancelPost, GetDetailCommon, SystemWorkFlowInstance } from '@/api/ApprovalFormList'
import { emitChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import { isRunning } from '@/entities/approvalStates'
import { person } from '@/entities/codecs'
import type { ApprovalInstance } from '@/entities/workflow'
import { useUser } from '@/store/user'
import { ApiError, errorText, isEditConflict, isOutdated } from '@/utils/request'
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

/** Returns the latest approval of a record, or `null` if there is none: some servers respond with an error then. Throws without a connection. */
export const findApproval = (ID: string): Promise<ApprovalInstance | null> =>
  GetDetailCommon({ ID }, { quiet: true }).catch((error: unknown) => {
    if (error instanceof ApiError && error.status) return null
    $tip.toast(errorText(error))
    throw error
  })

/**
 * Call it before a retry. A server without idempotency keys would start a second approval: revokes the one that the user has started, and
 * returns its ID.
 */
export async function revokeLostStart(record: string): Promise<string | undefined> {
  const approval = await findApproval(record)
  // A server that knows the state of an approval also knows keys.
  if (!approval || approval.SeenState || !isRunning(approval.InstanceAuditStatus)) return
  if (person.read(approval.CreatedUserInfo).UserID !== useUser().UserID) return
  await cancelPost({ ID: approval.InstanceID, Host: hostLabel() })
  return approval.InstanceID
}
