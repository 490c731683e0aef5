/*
 * Exposes the detail page of the subitem area as default export.
 */
import { items } from './area'

export default items.detail
