/*
 * Exports the form that adds and edits child projects.
 */
import { parts } from './area'

export default parts.form
