/*
 * Serves the form page for adding and editing opportunities.
 */
import { opportunities } from './opportunities'

export default opportunities.form
