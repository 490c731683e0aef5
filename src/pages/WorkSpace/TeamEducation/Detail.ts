/*
 * Makes the area's detail view the default export, which the page table imports.
 */
import { teamEducations } from './area'

export default teamEducations.detail
