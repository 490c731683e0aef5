/*
 * Exposes the list page of the earlier element states.
 */
import { pastMaterials } from './parts/materials'

export default pastMaterials.list
