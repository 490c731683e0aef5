import { limitDecimal } from '@/common/money'

/** The amount of a contract, which its payment plan and its capitals follow. */
export const contractAmount = 'ContractSignedMoney'

/** "1,234.5": one zero too many is seen at once. */
export const groupDigits = (text: string): string => text.replace(/\d+/, whole => whole.replaceAll(/\B(?=(\d{3})+$)/g, ','))

/** Corrects what is typed, and leaves the caret where it was. */
export function correct(input: HTMLInputElement, text: string): void {
  const { value: typed, selectionEnd } = input
  if (text === typed) return
  const at = text.length - typed.length + (selectionEnd ?? typed.length)
  input.value = text
  input.setSelectionRange(at, at)
}

/** A typed text without the characters that a number can't have. */
export const cutNumber = (text: string, code?: string): string =>
  (code === contractAmount ? limitDecimal(text) : /^-?\d*\.?\d*/.exec(text.replaceAll(/[^\d.-]/g, ''))?.[0]) ?? ''
