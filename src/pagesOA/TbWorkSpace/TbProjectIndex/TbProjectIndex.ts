/*
 * Exports the hub page logic for tender projects, configured by kind.
 */
import { lineHub } from '@/shapes/line/line'

export default lineHub('tender')
