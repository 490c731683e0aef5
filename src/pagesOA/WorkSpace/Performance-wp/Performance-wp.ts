import { performance } from '../../parts/performance'

/** For this client, the contents of the two tabs are swapped. */
export default performance('实际', '预估')
