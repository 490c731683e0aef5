/*
 * Exports the list page of the project's key points.
 */
import { keyPoints } from './area'

export default keyPoints.list
