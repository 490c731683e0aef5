import { performance } from '../../parts/performance'

/** For this client the two tabs hold each other's figures. */
export default performance('实际', '预估')
