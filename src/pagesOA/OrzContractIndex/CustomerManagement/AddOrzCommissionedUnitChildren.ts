/*
 * Serves the form page for units that lie below a parent.
 */
import { unitsBelow } from './parts/units'

export default unitsBelow.form
