/*
 * Exposes the detail page of the video meetings.
 */
import { meetings } from './area'

export default meetings.detail
