import { states } from './states'

/** How much of an expected amount has come in. The server sends 1 or 2 for open amounts of projects; any other value means all. */
export const collected = states(['已收款', '未收款', '收款中'], ['s3', 's0', 's2'])

/** The same for a plan or an invoice, of which the server only says whether all has come in. */
export const collectedOf = ({ IsReceivable, ReceivedAmount }: Record<string, unknown>): number => {
  if (IsReceivable) return 0
  return Number(ReceivedAmount) ? 2 : 1
}
