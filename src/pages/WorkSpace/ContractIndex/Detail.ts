/*
 * Takes the detail page from the read-only ledger of all contracts.
 */
import { allContracts } from '../ContractNew/parts/ledgers'

export default allContracts.detail
