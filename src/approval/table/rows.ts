/** Loads and stores the row of one table of a designed form: the form itself, or a part that a later step of its approval fills in. */
import { computed, reactive, shallowRef } from 'vue'
import {
  EditCustomizeTableRow,
  GetOrzCustomizeTable,
  GetOrzCustomizeTableRow,
  GetTableRow,
  OrzCustomizeTableRow
} from '@/api/ApprovalFormList'
import { useLoad } from '@/components/load'
import { type CustomRow, type CustomTable, formSummary } from '@/entities/workflow'
import type { FormValues } from '@/forms/formList/fields'
import { useUser } from '@/store/user'
import { guid, where } from '@/utils/where'
import { hostLabel } from '../host'
import type { WorkFlowFormOptions } from '../workFlowForm'
import { columnsOf, fieldsOf, valuesOf } from './columns'
import { initialValues } from './defaults'

/** The parts of a form come without their headers. */
export type Table = Pick<CustomTable, 'ID' | 'Name'> & Partial<CustomTable>

export function useRow({ ID, ProjectID, pageType, PrimaryKeyValue }: WorkFlowFormOptions, table: Table, editable: boolean) {
  const isPart = table.ID !== ID
  const row = shallowRef<CustomRow>()

  const headers = async () =>
    table.SysCustomizeHeaders ?? (await GetOrzCustomizeTable({ ProjectID, ID: table.ID, type: 30 })).SysCustomizeHeaders

  /** Of a part the newest. */
  async function find(): Promise<CustomRow | undefined> {
    if (!PrimaryKeyValue) return
    if (!isPart) return GetOrzCustomizeTableRow({ ProjectID, PrimaryKeyValue })
    const below = { where: where`Parent_ID=${guid(PrimaryKeyValue)}`, order: 'CreatedTime desc', take: 30, skip: 0 }
    const [newest] = await GetTableRow({ ProjectID, ID: table.ID, ...below })
    return newest
  }

  /** Default values are for the person who fills in the form, not for readers. */
  const initial = async (given: CustomTable['SysCustomizeHeaders']): Promise<FormValues> =>
    editable || !pageType ? initialValues(given, useUser().LoginUserInfo, ProjectID) : {}

  const loaded = useLoad(async () => {
    const [given, found] = await Promise.all([headers(), find()])
    row.value = found
    const values = found ? valuesOf(found) : await initial(given)
    return { headers: given, fields: fieldsOf(given, ProjectID, !editable), values: reactive(values) }
  })

  let stored = ''

  /** Stores what has changed since the last time; answers the row and what approvers read of it. */
  async function store(values: FormValues): Promise<{ ID: string; summary: string }> {
    const SysCustomTableColumns = columnsOf(loaded.value.value?.headers ?? [], values)
    const text = JSON.stringify(SysCustomTableColumns)
    if (!row.value || text !== stored) {
      const sent = {
        ProjectID,
        SysCustomTableColumns,
        SysCustomizeTable_ID: table.ID,
        Host: hostLabel(),
        ...(isPart && { Parent_ID: PrimaryKeyValue })
      }
      const current = row.value
      row.value = current
        ? ((await EditCustomizeTableRow({ ...sent, PrimaryKeyValue: current.ID })) ?? current)
        : await OrzCustomizeTableRow(sent)
      stored = text
    }
    return { ID: row.value.ID, summary: formSummary(SysCustomTableColumns) }
  }

  return { ...loaded, isNew: computed(() => !row.value), store }
}
