/** Access to the records of approvals. Each stores the state of its approval. */
import { approvedAs, homeOf, type Stored } from '../area'
import { now } from '../clock'
import { throwHttpError } from '../httpError'
import type { AnyRow, Row, Table } from '../rows'
import { type Instance, isRunning, type Step, states } from './model'

/** Personal requests, which others may not read. */
export const isPersonal = ({ TableName }: Pick<Instance, 'TableName'>): boolean =>
  TableName === 'SysCustomizeTableRows' || TableName === 'OrzOAApplyRecords'

interface Found extends Pick<Stored, 'rows' | 'rules'> {
  record: AnyRow
  /** The ID of the project or organisation that owns the record. */
  scope: string
}

/** Finds a record by the table name that approvals use, which several record types can share. */
export function findRecord(TableName: string, id: string): Found | undefined {
  for (const { rows, rules } of approvedAs(TableName)) {
    const record = rows.find(id)
    if (record) return { rows, rules, record, scope: rows.scopeOf(id) ?? '' }
  }
}

/** Copies the approval's state to its record, unless that was deleted. */
export function copyState({ TableName, PrimaryKeyValue, InstanceAuditStatus }: Instance): void {
  const found = findRecord(TableName, PrimaryKeyValue)
  const record = found?.rows.update(PrimaryKeyValue, { AuditStatus: InstanceAuditStatus })
  if (record && InstanceAuditStatus === states.agreed) found?.rules.approval?.afterAgree?.(record as AnyRow)
}

/** Clears what these steps have entered in the record, because they decide again. */
export function reopen({ TableName, PrimaryKeyValue }: Pick<Instance, 'TableName' | 'PrimaryKeyValue'>, steps: readonly Step[]): void {
  const { rows, record, rules } = findRecord(TableName, PrimaryKeyValue) ?? {}
  const cleared = record && rules?.approval?.reopen?.(record, steps)
  // With the time, the record differs from its state before the steps, which has a revision that clients know as outdated.
  if (cleared) rows?.update(PrimaryKeyValue, { ...cleared, UpdatedTime: now() })
}

type Approved = Row & { AuditStatus?: unknown }

/**
 * Throws while the approval of a record is pending. The message contains the name of a record that is edited as a part of another one. Record
 * types without approvals use `AuditStatus` for other states.
 */
export function mustNotBePending(rows: Pick<Table, 'entity'>, { AuditStatus }: Approved, name = '该数据'): void {
  if (homeOf(rows)?.rules.approval && isRunning(AuditStatus)) throwHttpError(`${name}正在审批中，不能修改或删除`)
}

/** Throws if the record was approved. For records that other data depends on. */
export function mustNotBeAgreed({ AuditStatus }: Approved): void {
  if (AuditStatus === states.agreed) throwHttpError('该数据已审核，不能修改或删除')
}
