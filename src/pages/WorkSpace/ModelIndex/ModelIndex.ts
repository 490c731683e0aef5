/*
 * Builds the viewer list of `ownModels` with the settings of `drawings`, sorted by descending
 * name.
 */
import { viewerList } from '@/shapes/drawings/viewerList'
import { drawings, ownModels } from '../parts/drawings'

export default viewerList(ownModels, { ...drawings, order: 'Name desc' })
