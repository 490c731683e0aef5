import { performance } from '../../parts/performance'

/** Its readers know the two the other way round. */
export default performance('实际', '预估')
