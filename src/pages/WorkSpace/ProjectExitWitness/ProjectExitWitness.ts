/*
 * Exposes the list of the exit witness area as a page.
 */
import { exitWitnesses } from './area'

export default exitWitnesses.list
