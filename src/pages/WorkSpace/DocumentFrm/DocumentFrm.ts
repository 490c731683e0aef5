/*
 * Exposes the top page of the project's document manager.
 */
import { documents } from './parts/library'

export default documents.top
