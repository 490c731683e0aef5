/** Loads and saves the values of a custom form, or of a part that a later approval step fills in. */
import { computed, reactive, shallowRef, watch } from 'vue'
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
import { basedOn } from '@/utils/request'
import { isOutdated } from '@/utils/request/error'
import { guid, where } from '@/utils/where'
import { hostLabel } from '../host'
import { revokeEarlierStart, useStoredForm } from '../start'
import type { StoredPart, WorkFlowFormOptions } from '../workFlowForm'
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

  /** Created at the first attempt to change a stored row. Retries are merged with the same opened row. */
  let saveEdit: ReturnType<typeof saveEditOf> | undefined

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
    const values = found ? valuesOf(found) : await initial(given)
    return {
      headers: given,
      fields: fieldsOf(given, ProjectID, !editable),
      values: reactive(values),
      found,
      /** What the form contains when it is opened without a stored row. */
      unfilled: columnsOf(given, values)
    }
  })
  // Not in the function above, whose result is dropped if the user has changed the form meanwhile.
  watch(
    loaded.value,
    (now, before) => {
      if (!now) return
      row.value = now.found
      // The next attempt starts from what the form shows now.
      if (before) stored = saveEdit = undefined
    },
    { flush: 'sync' }
  )

  const sentOf = (values: FormValues) => ({
    ProjectID,
    SysCustomTableColumns: columnsOf(loaded.value.value?.headers ?? [], withoutHidden(loaded.value.value?.fields ?? [], values)),
    SysCustomizeTable_ID: table.ID,
    Host: hostLabel(),
    ...(isPart && { Parent_ID: PrimaryKeyValue })
  })
  function saveEditOf(opened: CustomRow) {
    const headers = loaded.value.value?.headers ?? []
    const save = createMergedEdit({
      fields: Object.fromEntries((loaded.value.value?.fields ?? []).filter(isSingle).map(({ code }) => [code, link])),
      opened,
      newest: find,
      valuesOf,
      async send(merged: FormValues, newest) {
        if (isSame(merged, valuesOf(newest))) return newest
        const sent = sentOf(merged)
        const answer = await EditCustomizeTableRow({ ...sent, PrimaryKeyValue: newest.ID })
        return { ...opened, ...answer, SysCustomTableColumns: sent.SysCustomTableColumns }
      }
    })
    // A new form has no value for a field that nobody has touched, but the merge needs one: others may have filled it in.
    const untouched = valuesOf({ ...opened, SysCustomTableColumns: columnsOf(headers, {}) })
    return (values: FormValues, accept: Accept) => save({ ...untouched, ...values }, accept)
  }

  async function add(values: FormValues, accept: Accept): Promise<CustomRow> {
    const sent = sentOf(values)
    try {
      // The main form stays as it is. If its part was filled in meanwhile, the values are merged below.
      const added = await basedOn({ ID: PrimaryKeyValue }, () => OrzCustomizeTableRow(sent), isPart)
      return { ...added, SysCustomTableColumns: sent.SysCustomTableColumns }
    } catch (error) {
      const found = isPart && isOutdated(error) ? await find() : undefined
      if (!found) throw error
      // Another approver of the step has filled in the part meanwhile.
      row.value = found
      saveEdit = saveEditOf({ ...found, SysCustomTableColumns: loaded.value.value?.unfilled ?? [] })
      return saveEdit(values, accept)
    }
  }

  /** Whether another approver of the step has changed the part since the user has saved it. */
  async function isChangedByOthers({ Revision }: CustomRow): Promise<boolean> {
    return Boolean(pageType && Revision) && (await find())?.Revision !== Revision
  }

  /** Stores the values if they differ from what is stored. Returns the row's ID and revision, and the summary for its approvers. */
  async function store(values: FormValues, accept: Accept): Promise<StoredPart & { ID: string; summary: string }> {
    if (!row.value) row.value = await add(values, accept)
    else if (!isSame(values, stored) || (await isChangedByOthers(row.value))) {
      if (!pageType) await revokeEarlierStart(row.value.ID)
      saveEdit ??= saveEditOf(row.value)
      row.value = await saveEdit(values, accept)
    }
    stored = parseRecord(JSON.stringify(values))
    const { ID, Revision, SysCustomTableColumns } = row.value
    return { ID, Revision, summary: formSummary(SysCustomTableColumns) }
  }

  return { ...loaded, isNew: computed(() => !row.value), store }
}
