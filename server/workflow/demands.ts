import type { Fields } from '../area'
import { throwHttpError } from '../httpError'
import type { Instance, Step } from './model'
import { findRecord } from './records'

/**
 * Throws unless the step has all it needs before its approver agrees: the one place for this, whatever page the decision comes from.
 * What only one record type demands, such as the amount of a payment, belongs into `approval.beforeAgree` of its area.
 */
export function checkDemands(step: Step, { TableName, PrimaryKeyValue, ProjectInfo_ID }: Instance, { UseStampID }: Fields): void {
  // Stamps belong to projects.
  if (step.IsWhetherToStamp && ProjectInfo_ID && !UseStampID) throwHttpError('当前节点为用章节点，请选择使用的章!')
  const found = findRecord(TableName, PrimaryKeyValue)
  found?.rules.approval?.beforeAgree?.(found.record, step)
}
