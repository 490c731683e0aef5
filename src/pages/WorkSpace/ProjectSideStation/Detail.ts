/*
 * Hands the detail page the detail built from the side station area.
 */
import { sideStations } from './area'

export default sideStations.detail
