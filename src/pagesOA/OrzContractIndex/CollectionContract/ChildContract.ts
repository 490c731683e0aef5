/*
 * Serves the list for one contract and its children as this page.
 */
import { contractsBelow } from './area'

export default contractsBelow.list
