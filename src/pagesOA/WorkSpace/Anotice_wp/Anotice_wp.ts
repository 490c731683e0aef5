/*
 * Exports what the shared `additions` builds for supplementary notices, 补充通知.
 */
import { additions } from '../../parts/publicity'

export default additions('补充通知')
