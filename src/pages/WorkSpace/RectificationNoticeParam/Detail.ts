/*
 * Exposes the detail page of the notice area as default export.
 */
import { notices } from './area'

export default notices.detail
