/*
 * Exposes the detail page of the stamp area as default export.
 */
import { stamps } from './area'

export default stamps.detail
