/*
 * Serves the list of all the organisation's contracts as this page.
 */
import { contracts } from './area'

export default contracts.list
