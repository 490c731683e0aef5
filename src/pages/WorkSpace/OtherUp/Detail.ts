/*
 * Exposes the detail page of the tasks.
 */
import { tasks } from './area'

export default tasks.detail
