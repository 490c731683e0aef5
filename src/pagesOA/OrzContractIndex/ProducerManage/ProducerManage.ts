/*
 * Serves the list page of the suppliers area.
 */
import { suppliers } from './area'

export default suppliers.list
