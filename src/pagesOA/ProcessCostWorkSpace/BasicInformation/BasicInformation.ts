/*
 * Exports the detail page that the information area builds.
 */
import { information } from './area'

export default information.detail
