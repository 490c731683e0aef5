/*
 * Exports what the shared `announcements` builds for 公示.
 */
import { announcements } from '../../parts/publicity'

export default announcements('公示')
