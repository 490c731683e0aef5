/** What a project buys: tenders, contracts with their changes and payments, and what the works cost. */
import { bids } from './bids'
import { investment } from './investment'
import { contractLedger } from './ledger'
import { stageCosts } from './stageCosts'

export const contractRecords = [bids, contractLedger, stageCosts, investment]
