/** Rows that are edited in a separate form: with the columns that the page defines, or as the documents of a permit. */
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import type { NamedID } from '@/entities/user'
import type { FormField, FormValues } from '@/forms/formList/fields'
import type { Row } from './rows'

export interface Table {
  cells(row: Row): { label: string; text: string }[]
  fields(row: Row): FormField[]
  /** Convert between a row and the values of its form. */
  read(row: Row): FormValues
  write(values: FormValues): Row
}

const cell = (label: string, value: unknown) => {
  // A typed text such as "[12]" is a list, too.
  const files = parseList<FileRecord>(value).filter(file => file?.FileName)
  return {
    label,
    text: (files.length ? files.map(({ FileName }) => FileName).join('，') : value === '[]' ? '' : String(value ?? '')) || '--'
  }
}

/** The pattern for texts under these captions, which may also stay empty, and the keyboard for them. */
export const formats: Record<string, { type: 'tel' | 'email'; rexStr: RegExp }> = {
  手机号码: { type: 'tel', rexStr: /^$|^1[3-9]\d{9}$/ },
  固定电话: { type: 'tel', rexStr: /^$|^\+?[\d\s()-]{7,20}$/ },
  邮箱: { type: 'email', rexStr: /^$|^[^\s@]+@[^\s@]+\.[^\s@]+$/ }
}

/** A column: its caption, which is also the name of its field, or both separately. */
export type TableColumn = string | { label: string; code: string }
export const columnOf = (column: TableColumn) => (typeof column === 'string' ? { label: column, code: column } : column)

export const plainTable = (columns: readonly TableColumn[]): Table => ({
  cells: row => columns.map(columnOf).map(({ label, code }) => cell(label, row[code])),
  fields: () =>
    columns.map(columnOf).map(({ label, code }) => ({
      code,
      label,
      required: false,
      ...(formats[label] && { ...formats[label], errTips: `请输入正确的${label}` })
    })),
  read: row => ({ ...row }),
  write: values => values
})

const prerequisite = ({ ReportApproval_ID, ReportApproval }: Row) =>
  ReportApproval ? [{ valueCode: String(ReportApproval_ID ?? ''), valueName: String(ReportApproval) }] : []

/** A work may wait for another report, which is kept by its identifier: names repeat, and its list may not be loaded. */
export const reportTable = (columns: readonly TableColumn[], reports: readonly NamedID[]): Table => {
  const [name = '名称', before = '前置事项', files = '附件', remark = '备注'] = columns.map(column => columnOf(column).label)
  return {
    cells: row => [cell(name, row.Name), cell(before, row.ReportApproval), cell(files, row.AnnexFile), cell(remark, row.Remark)],
    fields(row) {
      const known = reports.map(({ ID, Name }) => ({ valueCode: ID, valueName: Name }))
      const others = prerequisite(row).filter(({ valueCode }) => !reports.some(({ ID }) => ID === valueCode))
      return [
        { code: 'Name', label: name, required: false },
        { code: 'ReportApproval', label: before, required: false, el: 'selectMultiple', type: 'radio', list: [...others, ...known] },
        { code: 'AnnexFile', label: files, required: false, el: 'uploadFile' },
        { code: 'Remark', label: remark, required: false, el: 'textArea' }
      ]
    },
    read: row => ({ ...row, ReportApproval: prerequisite(row), AnnexFile: parseList(row.AnnexFile) }),
    write(values) {
      const [chosen] = parseList<{ valueCode: string; valueName: string }>(values.ReportApproval)
      return {
        ...values,
        ReportApproval: chosen?.valueName ?? '',
        ReportApproval_ID: chosen?.valueCode ?? '',
        AnnexFile: JSON.stringify(parseList(values.AnnexFile))
      }
    }
  }
}
