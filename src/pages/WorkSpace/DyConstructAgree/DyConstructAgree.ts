/*
 * Exposes the list page of the `agreements` ledger.
 */
import { agreements } from '../ContractNew/parts/ledgers'

export default agreements.list
