/*
 * Hands the form page the form built from the sample area.
 */
import { samples } from './area'

export default samples.form
