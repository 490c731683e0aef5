/*
 * Exports the page logic of the tender stage timeline, configured by kind alone.
 */
import { stageTimeline } from '@/shapes/line/line'

export default stageTimeline('tender')
