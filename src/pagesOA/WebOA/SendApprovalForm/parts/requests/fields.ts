/** Fields that several types of requests share. */
import type { RequestField, RequestValues } from './request'

/**
 * `Object.entries` yields plain string keys, which is why `applicant` casts them to this type.
 */
type Code = keyof RequestValues
const input = '请输入'

/** The applicant, filled in by the form. */
export const applicant = (name: string, position: string): RequestField[] =>
  Object.entries({ UserName: name, DepartName: '部门', RoleName: position }).map(([code, label]) => ({
    code: code as Code,
    label,
    disabled: true,
    required: false
  }))

export const hierarchy: RequestField = {
  code: 'Hierarchy',
  label: '层级',
  el: 'select',
  list: ['普通员工', '部门副经理及以上'],
  placeholder: '请选择'
}
/**
 * Values have a date and a time, as durations are counted in hours too.
 */
export const moment = (code: Code, label: string): RequestField => ({ code, label, el: 'date', timeType: 'datetime', startYear: 1950 })
/**
 * Not editable: `useDuration` writes both values, and empties them while a new result is pending.
 */
export const durationFields: RequestField[] = [
  { code: 'TotalDays', label: '天数', el: 'span', placeholder: '--' },
  { code: 'TotalHours', label: '时数', el: 'span', placeholder: '--' }
]
/**
 * Required unless the caller passes `false`, as the leave request does for the handover notes.
 */
export const note = (code: Code, label: string, required = true): RequestField => ({
  code,
  label,
  el: 'textArea',
  placeholder: input,
  required
})
export const annex: RequestField = { code: 'AnnexFile', label: '附件', el: 'uploadFile', required: false }
