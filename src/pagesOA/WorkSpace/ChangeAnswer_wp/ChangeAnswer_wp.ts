/*
 * Exports what the shared `answers` builds for change queries, 变更答疑.
 */
import { answers } from '../../parts/publicity'

export default answers('变更答疑')
