/*
 * Serves the form page of the units area.
 */
import { units } from './parts/units'

export default units.form
