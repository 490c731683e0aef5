/** Checks the values of a record before they are stored. */
import { dateTime, day, money, price, text } from '@/entities/codecs'
import { roundToCents, toNumber } from '@/entities/numbers'
import type { Rules } from './area'
import { throwHttpError } from './httpError'
import type { AnyRow } from './rows'

/** Fields that hold text in the records of every area. */
const textFields: NonNullable<Rules<AnyRow>['fields']> = { Name: text, Title: text, Remark: text }

/** Throws for a date that the calendar lacks, such as "2027-02-31". */
function checkDate(value: unknown): void {
  const [written, year, month, date] = /^(\d{4})\D(\d\d)\D(\d\d)(?!\d)/.exec(String(value)) ?? []
  const standard = `${year}-${month}-${date}`
  if (written && !new Date(standard).toJSON()?.startsWith(standard)) throwHttpError(`日期“${written}”不存在，请重新选择`)
}

/** Throws for a fraction of a cent. */
export function checkCents(amount: unknown): void {
  const number = toNumber(amount) ?? 0
  if (number !== roundToCents(number)) throwHttpError('金额最多保留2位小数')
}

const dates = [day.name, dateTime.name]
const amounts = [money().name, price.name]

/**
 * Returns the value to store: numbers often arrive as typed text. Throws for a value that the app couldn't read again, for an object in
 * place of a text, a number or a date, and for impossible dates and amounts. Unchanged values may be older than these rules.
 */
export function toStoredValue(name: string, value: unknown, { fields, isSigned }: Rules<AnyRow>, old: unknown): unknown {
  if (value === null || value === '' || value === old) return value
  const codec = fields?.[name] ?? textFields[name]
  const isDate = dates.includes(codec?.name)
  if (isDate || /(Date|Time)$/.test(name)) checkDate(value)
  if (!codec) return value
  const read = codec.read(value)
  const isNegative = !isSigned && amounts.includes(codec.name) && Number(read) < 0
  const isOther = (value instanceof Object && !(read instanceof Object)) || (isDate && typeof value !== 'string')
  if (read === undefined || isNegative || isOther) throwHttpError(`“${name}”填写有误`)
  if (codec.name === money().name) checkCents(read)
  return typeof read === 'number' || codec === textFields[name] ? read : value
}
