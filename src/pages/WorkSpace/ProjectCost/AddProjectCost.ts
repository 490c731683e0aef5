/*
 * Exposes the form of the stage cost area as a page.
 */
import { stageCosts } from './area'

export default stageCosts.form
