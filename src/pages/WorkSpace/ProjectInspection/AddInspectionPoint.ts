/*
 * Hands the form page the form built from the inspection points.
 */
import { inspectionPoints } from './parts/points'

export default inspectionPoints.form
