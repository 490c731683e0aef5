/** Patterns for phone numbers, passwords, identity cards and the like. */

/** The patterns for `rexType` of form fields. Each matches the whole value. */
export const refObject = {
  zh: /^[\u4e00-\u9fa5]+$/,
  number: /^\d+$/,
  password: /^(?=.*\d)(?=.*\D)[\dA-Za-z.!#$%^&*()_+|{}?><\-\]\\[/'":;,@]{6,20}$/,
  phone: /^1[3-9]\d{9}$/,
  email: /^\w+@[\dA-Za-z]{2,10}(\.[a-z]{2,4}){1,3}$/
}

const regions = '11 12 13 14 15 21 22 23 31 32 33 34 35 36 37 41 42 43 44 45 46 50 51 52 53 54 61 62 63 64 65 71 81 82 91'.split(' ')
const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

/** Whether eight digits are an existing date. */
function isDay(digits: string): boolean {
  const day = digits.replace(/(....)(..)(..)/, '$1-$2-$3')
  const date = new Date(`${day}T00:00:00Z`)
  return digits >= '1000' && !Number.isNaN(date.valueOf()) && date.toISOString().startsWith(day)
}

/** Whether the text is a resident identity number: 18 characters with a check character, or 15 digits as issued until 1999. */
export function isCardID(text: string): boolean {
  if (!/^(\d{15}|\d{17}[\dXx])$/.test(text) || !regions.includes(text.slice(0, 2))) return false
  if (text.length === 15) return isDay(`19${text.slice(6, 12)}`)
  const sum = weights.reduce((all, weight, index) => all + weight * Number(text[index]), 0)
  return isDay(text.slice(6, 14)) && text[17]?.toUpperCase() === '10X98765432'[sum % 11]
}
