/** Converts a custom form to form fields, and its values between the form and the server. */
import { dateTime, person } from '@/entities/codecs'
import type { CustomColumn, CustomHeader, CustomRow } from '@/entities/workflow'
import type { FormField, FormValues } from '@/forms/formList/fields'
import { kindOf } from './kinds'

/** Whether a header is a field, and not a heading above several fields. */
export const isField = ({ Children }: CustomHeader) => !Children?.length

/** Returns the form fields in their order. `organisation` is the ID of the form's organisation. */
export const fieldsOf = (headers: readonly CustomHeader[], organisation: string, disabled: boolean): FormField[] =>
  headers
    .filter(isField)
    .sort((a, b) => a.FormSort - b.FormSort)
    .map(header => {
      const { Name, IsRequired, GroupName, ShowCondition, Placeholder } = header
      return {
        code: Name,
        label: Name,
        title: Name,
        // Some servers leave it out if it's false.
        required: Boolean(IsRequired),
        disabled,
        GroupName: GroupName ?? '',
        ShowCondition,
        placeholder: Placeholder || undefined,
        ...kindOf(header).control(header, organisation)
      }
    })

export const groupsOf = (fields: readonly FormField[]): string[] => [...new Set(fields.map(({ GroupName }) => GroupName ?? ''))]

/** Returns the value of a column that the system fills in. */
function systemValue({ FieldName }: CustomColumn, row: CustomRow): string {
  if (FieldName === 'CreatedTime') return dateTime.read(row.CreatedTime) ?? ''
  return FieldName === 'CreatedUserInfo' ? person.read(row.CreatedUserInfo).UserName || '--' : ''
}

export const valuesOf = (row: CustomRow): FormValues =>
  Object.fromEntries(
    row.SysCustomTableColumns.map(column => {
      if (column.EnterType === 'system') return [column.HeaderName, systemValue(column, row)]
      const Value = column.Value && String(column.Value)
      return [column.HeaderName, kindOf(column).read({ Value, ShowValue: String(column.ShowValue ?? '') || Value || '' })]
    })
  )

export const columnsOf = (headers: readonly CustomHeader[], values: FormValues): CustomColumn[] =>
  headers.filter(isField).map(header => {
    const { ID: HeaderID, Name: HeaderName, EnterType, FieldName } = header
    return { HeaderName, HeaderID, EnterType, FieldName, ...kindOf(header).write(values[HeaderName]) }
  })
