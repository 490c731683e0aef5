/*
 * Exposes the form of the acceptance area as a page.
 */
import { acceptances } from './area'

export default acceptances.form
