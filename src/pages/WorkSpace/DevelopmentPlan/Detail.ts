/*
 * Exposes the detail page that `planTree` builds for `plans`.
 */
import { plans } from './area'

export default plans.detail
