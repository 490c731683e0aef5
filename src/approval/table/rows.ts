/** Loads and saves the values of a custom form, or of a part that a later approval step fills in. */
import { computed, reactive, shallowRef } from 'vue'
import {
  EditCustomizeTableRow,
  GetOrzCustomizeTable,
  GetOrzCustomizeTableRow,
  GetTableRow,
  OrzCustomizeTableRow
} from '@/api/ApprovalFormList'
import { useLoad } from '@/components/load'
import { link } from '@/entities/codecs'
import { createMergedEdit } from '@/entities/edit'
import { parseRecord } from '@/entities/json'
import { isSame } from '@/entities/merge'
import { type CustomRow, type CustomTable, formSummary } from '@/entities/workflow'
import type { FormField, FormValues } from '@/forms/formList/fields'
import { withoutHidden } from '@/forms/formList/formulas'
import type { Accept } from '@/forms/formList/saving'
import { useUser } from '@/store/user'
import { guid, where } from '@/utils/where'
import { hostLabel } from '../host'
import { revokeEarlierStart, useStoredForm } from '../start'
import type { WorkFlowFormOptions } from '../workFlowForm'
import { columnsOf, fieldsOf, valuesOf } from './columns'
import { initialValues } from './defaults'

/** The main form contains its headers. Those of its parts are loaded separately. */
export type Table = Pick<CustomTable, 'ID' | 'Name'> & Partial<CustomTable>

/** The value is a list, but with one entry at most. */
const isSingle = (field: FormField) => 'type' in field && field.type === 'radio'

export function useRow({ ID, ProjectID, pageType, PrimaryKeyValue }: WorkFlowFormOptions, table: Table, editable: boolean) {
  const isPart = table.ID !== ID
  const row = shallowRef<CustomRow>()
  /** The values of the last attempt. */
  let stored: FormValues | undefined
  if (!isPart && !pageType) {
    const kept = useStoredForm(() => row.value && { ID: row.value.ID, row: row.value, stored })
    row.value = kept?.row
    stored = kept?.stored
  }

  const headers = async () =>
    table.SysCustomizeHeaders ?? (await GetOrzCustomizeTable({ ProjectID, ID: table.ID, type: 30 })).SysCustomizeHeaders

  /** Finds the stored row. A part can have several; the newest one counts. */
  async function find(): Promise<CustomRow | undefined> {
    // A new form has no row yet, until an attempt to send it has stored one.
    const ID = PrimaryKeyValue || row.value?.ID
    if (!ID) return
    if (!isPart) return GetOrzCustomizeTableRow({ ProjectID, PrimaryKeyValue: ID })
    const below = { where: where`Parent_ID=${guid(ID)}`, order: 'CreatedTime desc', take: 30, skip: 0 }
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

  const sentOf = (values: FormValues) => ({
    ProjectID,
    SysCustomTableColumns: columnsOf(loaded.value.value?.headers ?? [], withoutHidden(loaded.value.value?.fields ?? [], values)),
    SysCustomizeTable_ID: table.ID,
    Host: hostLabel(),
    ...(isPart && { Parent_ID: PrimaryKeyValue })
  })
  const saveEditOf = (opened: CustomRow) =>
    createMergedEdit({
      fields: Object.fromEntries((loaded.value.value?.fields ?? []).filter(isSingle).map(({ code }) => [code, link])),
      opened,
      newest: find,
      valuesOf,
      async send(merged: FormValues, { ID }) {
        const sent = sentOf(merged)
        const answer = await EditCustomizeTableRow({ ...sent, PrimaryKeyValue: ID })
        return { ...opened, ...answer, SysCustomTableColumns: sent.SysCustomTableColumns }
      }
    })
  let saveEdit: ReturnType<typeof saveEditOf> | undefined

  /** Stores the values if they have changed since the last time. Returns the row's ID, and the summary for its approvers. */
  async function store(values: FormValues, accept: Accept): Promise<{ ID: string; summary: string }> {
    if (!row.value) {
      const sent = sentOf(values)
      row.value = { ...(await OrzCustomizeTableRow(sent)), SysCustomTableColumns: sent.SysCustomTableColumns }
    } else if (!isSame(values, stored)) {
      if (!pageType) await revokeEarlierStart(row.value.ID)
      saveEdit ??= saveEditOf(row.value)
      row.value = await saveEdit(values, accept)
    }
    stored = parseRecord(JSON.stringify(values))
    return { ID: row.value.ID, summary: formSummary(row.value.SysCustomTableColumns) }
  }

  return { ...loaded, isNew: computed(() => !row.value), store }
}
