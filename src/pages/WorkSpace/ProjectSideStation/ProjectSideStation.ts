/*
 * Hands the list page the list built from the side station area.
 */
import { sideStations } from './area'

export default sideStations.list
