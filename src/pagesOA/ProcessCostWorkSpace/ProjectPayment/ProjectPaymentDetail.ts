/*
 * Exports the detail page of the plans area.
 */
import { plans } from './parts/plans'

export default plans.detail
