import { limitDecimal } from '@/common/money'

/** The amount of a contract, which its payment plan and its capitals follow. */
export const contractAmount = 'ContractSignedMoney'

/** What of a typed text may stand in a field of numbers. */
export const cutNumber = (text: string, code?: string): string =>
  (code === contractAmount ? limitDecimal(text) : /^-?\d*\.?\d*/.exec(text.replaceAll(/[^\d.-]/g, ''))?.[0]) ?? ''
