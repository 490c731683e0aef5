/*
 * Builds the viewer list of `drawings`.
 */
import { viewerList } from '@/shapes/drawings/viewerList'
import { drawings } from '../parts/drawings'

export default viewerList(drawings)
