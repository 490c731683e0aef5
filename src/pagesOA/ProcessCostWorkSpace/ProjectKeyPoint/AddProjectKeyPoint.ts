/*
 * Exports the form that adds and edits key points.
 */
import { keyPoints } from './area'

export default keyPoints.form
