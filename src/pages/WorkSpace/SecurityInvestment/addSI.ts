/*
 * Exposes the form of the main item area as default export.
 */
import { mainItems } from './area'

export default mainItems.form
