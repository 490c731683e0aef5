/*
 * Exposes the form page of the online meetings.
 */
import { onlineMeetings } from './area'

export default onlineMeetings.form
