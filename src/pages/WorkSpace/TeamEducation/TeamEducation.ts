/*
 * Makes the area's list the page at this path; area.ts defines its contents.
 */
import { teamEducations } from './area'

export default teamEducations.list
