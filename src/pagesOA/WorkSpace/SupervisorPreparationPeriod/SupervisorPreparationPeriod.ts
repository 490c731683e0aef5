import { phase } from '../../parts/phases'
import VersionFilter from '../../parts/VersionFilter.vue'

/** The first phase. */
export default phase(VersionFilter)
