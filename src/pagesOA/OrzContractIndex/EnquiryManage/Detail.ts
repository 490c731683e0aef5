/*
 * Serves the detail page of the materials area.
 */
import { materials } from './parts/materials'

export default materials.detail
