/*
 * Exposes the list page of the `changes` ledger.
 */
import { changes } from '../ContractNew/parts/ledgers'

export default changes.list
