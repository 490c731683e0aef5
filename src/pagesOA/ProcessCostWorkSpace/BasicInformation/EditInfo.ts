/*
 * Exports the edit form that the information area builds.
 */
import { information } from './area'

export default information.form
