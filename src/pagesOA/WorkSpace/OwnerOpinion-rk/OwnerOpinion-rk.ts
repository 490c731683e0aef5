/*
 * Exports the shared `opinions` page with numbering switched on.
 */
import { opinions } from '../../parts/opinions'

export default opinions({ numbered: true })
