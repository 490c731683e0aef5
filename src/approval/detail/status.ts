import { isOpen, stepTypes, taskStates } from '@/entities/workflow'
import type { Approval } from './approval'
import { approverNames } from './approverNames'
import { outcomeOf, refused, returned } from './history'

/** Two names, and how many there are in all. */
const shorten = (names: readonly string[]): string =>
  names.length > 2 ? `${names.slice(0, 2).join('、')}等${names.length}人` : names.join('、')

/**
 * Returns who has an approval now ("待李慧敏审核"), or who has rejected or returned it, and why. Returns `undefined` for an
 * approval that is approved or revoked.
 */
export function statusOf({
  history,
  InstanceAuditStatus,
  ProjectType,
  CanAudit
}: Pick<Approval, 'history' | 'InstanceAuditStatus' | 'ProjectType' | 'CanAudit'>): { text: string; reason?: string } | undefined {
  const open = history.filter(isOpen)
  // A custom form is corrected in the same approval, which stays pending.
  const outcome = open.some(({ StepType }) => StepType === stepTypes.start) ? returned : outcomeOf(history, InstanceAuditStatus)
  if (outcome === refused || outcome === returned) {
    const { EndUserName = '', Remark } = history.findLast(({ TaskStatus }) => TaskStatus === taskStates.returned) ?? {}
    return { text: EndUserName + (outcome === returned ? outcome : `审核${outcome}`), reason: Remark }
  }
  if (outcome) return
  const names = open.flatMap(({ Members }) => approverNames(Members, ProjectType))
  return { text: `待${CanAudit ? '您' : shorten([...new Set(names)])}审核` }
}
