/** Loads and saves the values of a custom form, or of a part that a later approval step fills in. */
import { computed, reactive, shallowRef, watch } from 'vue'
import {
  EditCustomizeTableRow,
  GetOrzCustomizeTable,
  GetOrzCustomizeTableRow,
  GetTableRow,
  OrzCustomizeTableRow
} from '@/api/ApprovalFormList'
import { $tip } from '@/common/tip'
import { useLoad } from '@/components/load'
import { isSame, merge } from '@/entities/merge'
import { type CustomColumn, type CustomRow, type CustomTable, formSummary } from '@/entities/workflow'
import { codecsOf } from '@/forms/formList/changes'
import type { FormValues } from '@/forms/formList/fields'
import { withoutHidden } from '@/forms/formList/formulas'
import { useUser } from '@/store/user'
import { ApiError, basedOn, editConflict, isEditConflict } from '@/utils/request'
import { guid, where } from '@/utils/where'
import { hostLabel } from '../host'
import { revokeEarlierStart, useStoredForm } from '../start'
import type { StoredPart, WorkFlowFormOptions } from '../workFlowForm'
import { columnsOf, fieldsOf, valuesOf } from './columns'
import { initialValues } from './defaults'

/** The main form contains its headers. Those of its parts are loaded separately. */
export type Table = Pick<CustomTable, 'ID' | 'Name'> & Partial<CustomTable>

/** The user signs for the form in an approval, and has to read first what another approver has written there meanwhile. */
function throwChanged(): never {
  $tip.toast('该内容刚被他人修改，请核对后再操作')
  throw new ApiError(editConflict, 409)
}

export function useRow({ ID, ProjectID, pageType, PrimaryKeyValue }: WorkFlowFormOptions, table: Table, editable: boolean) {
  const isPart = table.ID !== ID
  const row = shallowRef<CustomRow>()
  if (!isPart && !pageType) row.value = useStoredForm(() => row.value)
  /** What the last attempt has sent. Its response may have been lost. */
  let sent: CustomColumn[] | undefined
  /** The texts of another approver that the user's own values would replace, by the code of their field. */
  const replaced = shallowRef<Record<string, string>>({})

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
    now => {
      if (!now) return
      row.value = now.found
      replaced.value = {}
    },
    { flush: 'sync' }
  )

  /**
   * Merges what another approver has stored since into the form. Where both have filled in the same field, the user's value stays, and the
   * other one is in `replaced`. Resolves to whether there was anything new.
   */
  async function takeStored(): Promise<boolean> {
    const found = await find()
    const shown = loaded.value.value
    if (!found || !shown) return false
    const read = (SysCustomTableColumns: CustomColumn[]) => valuesOf({ ...found, SysCustomTableColumns })
    const theirs = valuesOf(found)
    const before = read(row.value?.SysCustomTableColumns ?? shown.unfilled)
    row.value = found
    if (isSame(theirs, before) || (sent && isSame(theirs, read(sent)))) return false
    // A new form has no value for a field that nobody has touched.
    const typed = { ...read(columnsOf(shown.headers, {})), ...shown.values }
    if (isSame(typed, before)) {
      loaded.value.value = { ...shown, found, values: reactive(theirs) }
      return true
    }
    const codecs = codecsOf(shown.fields)
    const merged = merge(codecs, before, typed, theirs)
    const isReplaced = ({ HeaderName: code }: CustomColumn) =>
      (codecs[code]?.isSingle || !Array.isArray(theirs[code])) && !isSame(theirs[code], before[code]) && !isSame(theirs[code], merged[code])
    const others = found.SysCustomTableColumns.filter(isReplaced)
    replaced.value = { ...replaced.value, ...Object.fromEntries(others.map(({ HeaderName, ShowValue }) => [HeaderName, ShowValue])) }
    Object.assign(shown.values, merged)
    return others.length > 0 || !isSame(merged, typed)
  }

  async function send(columns: CustomColumn[]): Promise<CustomRow> {
    sent = columns
    const { value: stored } = row
    const body = {
      ProjectID,
      SysCustomTableColumns: columns,
      SysCustomizeTable_ID: table.ID,
      Host: hostLabel(),
      ...(isPart && { Parent_ID: PrimaryKeyValue })
    }
    const store = async (): Promise<CustomRow> =>
      stored ? { ...stored, ...(await EditCustomizeTableRow({ ...body, PrimaryKeyValue: stored.ID })) } : OrzCustomizeTableRow(body)
    // The main form stays as it is when a part is added to it.
    const answer = await basedOn(stored ?? { ID: PrimaryKeyValue }, store, Boolean(pageType))
    sent = undefined
    return { ...answer, SysCustomTableColumns: columns }
  }

  /** Stores the values if they differ from what is stored. Returns the row's ID and revision, and the summary for its approvers. */
  async function store(values: FormValues): Promise<StoredPart & { ID: string; summary: string }> {
    const { headers = [], fields = [] } = loaded.value.value ?? {}
    const columns = columnsOf(headers, withoutHidden(fields, values))
    const isStored = () => row.value && isSame(valuesOf({ ...row.value, SysCustomTableColumns: columns }), valuesOf(row.value))
    if (row.value && pageType && (await takeStored())) throwChanged()
    if (row.value && !pageType && !isStored()) {
      await revokeEarlierStart(row.value.ID)
      row.value = (await find()) ?? row.value
    }
    try {
      if (!row.value || !isStored()) row.value = await send(columns)
    } catch (error) {
      if (!pageType || !isEditConflict(error)) throw error
      await takeStored()
      throwChanged()
    }
    replaced.value = {}
    const { ID, Revision } = row.value
    return { ID, Revision, summary: formSummary(columns) }
  }

  return { ...loaded, isNew: computed(() => !row.value), replaced, takeStored, store }
}
