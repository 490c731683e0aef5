import { unitsBelow } from './units'

export default unitsBelow.form
