/*
 * Hands the list page the list built from the testing area.
 */
import { parallelTestings } from './area'

export default parallelTestings.list
