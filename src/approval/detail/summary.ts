/** Turns an approval's JSON data into labelled rows of text, files or tables. */
import { formatLabelled } from '@/common/money'
import { dateTime } from '@/entities/codecs'
import type { FileRecord } from '@/entities/file'
import { isAmountLabel, toNumber } from '@/entities/numbers'

/** A table in a record's summary. */
export interface Table {
  Title?: string
  Head?: { Name: string; Key: string }[]
  Body?: Record<string, unknown>[]
}
export interface Fact {
  label: string
  lines?: string[]
  files?: FileRecord[]
  table?: Table
}

const internal = ['类型', 'ID']
/** Fields that only office requests show. */
const officeOnly = ['表格', '行政出具的钉钉签到', '餐饮票据', '住宿票据', '关联出差审批', '查看表格']
/** Labels of the amount to approve, by priority: the summary of a change also contains the amount of its contract. */
const costs = ['变更金额', '协议金额', '申请金额', '预计应收金额', '发票金额', '招标金额', '合同金额', '金额']

type Fields = Record<string, unknown>
const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** Parses JSON text of a list or an object. Returns any other value unchanged. */
function parsed(value: unknown): unknown {
  if (typeof value !== 'string' || !/^[[{]/.test(value)) return value
  try {
    return JSON.parse(value)
  } catch {
    return value
  }
}

function line(value: unknown): string {
  if (!isFields(value)) return String(value ?? '')
  const { Content, UserName, Name } = value
  return String(Content ?? UserName ?? Name ?? Object.values(value).join(' '))
}

/** Formats an amount of money. Some summaries contain other currency signs, which are removed. */
const amountOf = (label: string, value: unknown) =>
  formatLabelled(label, typeof value === 'string' ? value.replaceAll(/[¥￥元]/g, '') : value)

function shown(label: string, value: unknown): Omit<Fact, 'label'> {
  const amount = amountOf(label, value)
  if (amount) return { lines: [amount] }
  // A document number in brackets looks like a JSON list.
  const found = label.includes('编号') ? value : parsed(value)
  if (!isFields(found)) return { lines: [line(found)] }
  if (label.includes('查看表格')) return { table: found }
  if (!Array.isArray(found)) return { lines: Object.entries(found).map(([name, part]) => `${name}: ${line(part)}`) }
  return found.some(one => isFields(one) && one.FileID) ? { files: found } : { lines: found.map(line) }
}

/** Whether a field is empty. An amount of 0 isn't: without it, another amount would pass for the one to approve. */
const isNothing = (label: string, value: unknown): boolean => (!value || value === 'null') && !(value === 0 && isAmountLabel(label))

/** Converts a summary to display fields. Empty fields are hidden, except in office requests. */
export function factsOf(JsonData: unknown, isOffice = false): Fact[] {
  const fields = parsed(JsonData)
  const hidden = isOffice ? internal : [...internal, ...officeOnly]
  return Object.entries(isFields(fields) ? fields : {})
    .filter(([label, value]) => !hidden.includes(label) && (isOffice || !isNothing(label, value)))
    .map(([label, value]) => ({ label, ...shown(label, value) }))
    .filter(({ label, lines, files }) => (label.includes('附件') ? files?.length : lines?.length !== 0))
}

/** Returns the facts without the record's name and creation time where these already stand in the heading of the approval. */
export function withoutHeading(facts: readonly Fact[], name: string, time: string): Fact[] {
  const textOf = ({ lines }: Fact) => (lines?.length === 1 ? lines[0] : undefined)
  // Only the first match is the name: a meeting and its type may both be called "监理例会".
  const named = facts.find(fact => textOf(fact) === name)
  return facts.filter(fact => fact !== named && !(fact.label === '创建时间' && dateTime.read(textOf(fact)) === time))
}

/** Returns the amount to approve. A custom form can have any label for it, so a single amount always counts. */
export function costOf(facts: readonly Fact[]): Fact | undefined {
  const amounts = facts.filter(({ label, lines }) => isAmountLabel(label) && toNumber(lines?.[0]) !== undefined)
  return (
    costs.map(cost => amounts.find(({ label }) => label.startsWith(cost))).find(Boolean) ?? (amounts.length === 1 ? amounts[0] : undefined)
  )
}
