/*
 * Exposes the detail page of the worker area as default export.
 */
import { workers } from './area'

export default workers.detail
