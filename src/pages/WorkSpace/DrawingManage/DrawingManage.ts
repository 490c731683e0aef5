/*
 * Builds the viewer list of `changedDrawings`.
 */
import { viewerList } from '@/shapes/drawings/viewerList'
import { changedDrawings } from '../parts/drawings'

export default viewerList(changedDrawings)
