/*
 * Builds the viewer list of `serverModels` with the settings of `drawings`, sorted by descending
 * name.
 */
import { viewerList } from '@/shapes/drawings/viewerList'
import { drawings, serverModels } from '../parts/drawings'

export default viewerList(serverModels, { ...drawings, order: 'Name desc' })
