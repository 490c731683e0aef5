/*
 * Exposes the list page of the minutes area as default export.
 */
import { projectMinutes } from './area'

export default projectMinutes.list
