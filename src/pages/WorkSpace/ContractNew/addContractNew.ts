/*
 * Takes the contract form, which picks its kind from the query.
 */
import { contracts } from './parts/ledgers'

export default contracts.form
