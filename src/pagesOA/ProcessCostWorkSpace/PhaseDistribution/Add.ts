/*
 * Exports the form that adds and edits stages.
 */
import { stages } from './area'

export default stages.form
