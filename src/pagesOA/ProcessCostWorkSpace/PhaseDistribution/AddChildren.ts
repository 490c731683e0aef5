import { parts } from './stages'

export default parts.form
