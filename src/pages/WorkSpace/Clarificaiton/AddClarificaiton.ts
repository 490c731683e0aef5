/*
 * Takes the form for briefings from the area that defines them.
 */
import { clarifications } from './area'

export default clarifications.form
