/*
 * Exposes the hazard area's form under the page name its `pages` entry gives.
 */
import { hazards } from './area'

export default hazards.form
