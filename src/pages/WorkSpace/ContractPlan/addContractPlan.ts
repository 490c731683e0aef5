/*
 * Exposes the contract plan area's form under the page name its `pages` entry gives.
 */
import { contractPlans } from './area'

export default contractPlans.form
