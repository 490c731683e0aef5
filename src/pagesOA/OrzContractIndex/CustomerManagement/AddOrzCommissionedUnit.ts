import { units } from './units'

export default units.form
