/*
 * Hands the form page the form built from the project form area.
 */
import { projectForms } from './area'

export default projectForms.form
