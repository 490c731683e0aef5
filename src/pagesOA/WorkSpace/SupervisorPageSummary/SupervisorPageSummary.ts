/*
 * Builds a phase page with VersionFilter and leaves out the second argument.
 */
import { phase } from '../../parts/phases'
import VersionFilter from '../../parts/VersionFilter.vue'

export default phase(VersionFilter)
