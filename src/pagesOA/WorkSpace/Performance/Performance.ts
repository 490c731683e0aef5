/*
 * Exports the shared `performance` page with 预估 first and 实际 second.
 */
import { performance } from '../../parts/performance'

export default performance('预估', '实际')
