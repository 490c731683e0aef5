/*
 * Serves the form for a contract without a parent as this page.
 */
import { contracts } from './area'

export default contracts.form
