/*
 * Hands the form page the form built from the side station area.
 */
import { sideStations } from './area'

export default sideStations.form
