/*
 * Serves the list page of the materials and their enquiries.
 */
import { materials } from './materials'

export default materials.list
