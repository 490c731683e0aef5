/*
 * Exposes the detail page that `planTree` builds for `newPlans`.
 */
import { newPlans } from './area'

export default newPlans.detail
