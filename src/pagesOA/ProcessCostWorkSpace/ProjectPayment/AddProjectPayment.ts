/*
 * Exports the form of the plans area.
 */
import { plans } from './parts/plans'

export default plans.form
