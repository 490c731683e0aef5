/*
 * Exposes the detail of the project form area as a page.
 */
import { projectForms } from './area'

export default projectForms.detail
