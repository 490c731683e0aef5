/** Amounts of money in Chinese capitals, as contracts and payment papers write them. */

import { trimBinaryError } from '@/entities/numbers'

const digits = '零壹贰叁肆伍陆柒捌玖'
const places = ['', '拾', '佰', '仟']
const groups = ['', '万', '亿', '兆']

const tooLarge = '超出最大处理数字'

/**
 * Converts whole yuan without leading zeros; an empty string stays empty. Several zeros become one 零 before the next digit.
 * With `groupsEndZeros`, as in contracts, there is no 零 after zeros at the end of a group of four digits: 壹拾万伍仟, not 壹拾万零伍仟.
 */
function yuan(whole: string, groupsEndZeros: boolean): string {
  let text = ''
  let zeros = 0
  for (const [index, digit] of [...whole].entries()) {
    const place = whole.length - 1 - index
    if (digit === '0') {
      zeros++
    } else {
      text += (zeros ? '零' : '') + digits[Number(digit)] + places[place % 4]
      zeros = 0
    }
    if (place % 4 === 0 && zeros < 4) {
      text += groups[place / 4]
      if (groupsEndZeros) zeros = 0
    }
  }
  return text && `${text}元`
}

const part = (digit: string | undefined, unit: string) => (Number(digit) ? digits[Number(digit)] + unit : '')
const fen = (decimals: string) => part(decimals[0], '角') + part(decimals[1], '分')

/** Whether a text consists of digits, with at most one decimal point. */
export const isAmount = (value: unknown): boolean => /^\d+\.?\d*$/.test(String(value))

/** Returns an amount of money in Chinese capitals, rounded to 分. Text that is no amount is returned unchanged. */
export function amountToCapitals(amount: number | string | null | undefined): string {
  const text = String(amount ?? '')
  if (!isAmount(text)) return text
  if (Number(text) === 0) return '零'
  if (Number(text) >= 1e15) return tooLarge
  const all = String(Math.round(trimBinaryError(Number(text) * 100))).padStart(3, '0')
  const whole = yuan(all.slice(0, -2).replace(/^0+/, ''), false)
  const rest = fen(all.slice(-2))
  return whole || rest ? whole + (rest || '整') : '零元整'
}

/** Returns the amount of a contract in Chinese capitals, without rounding. Returns `missing` if there is no amount. */
export function contractCapitals(amount: unknown, missing = '大写金额'): string {
  const [, minus, whole = '', decimals = ''] = /^(-?)0*(\d*)\.?(\d*)$/.exec(String(amount ?? '')) ?? []
  if (whole.length > 15) return tooLarge
  const text = yuan(whole, true) + (fen(decimals) || (whole && '整'))
  return text ? (minus ? '欠' : '') + text : missing
}
