/** Whom the organisation buys from. */
import { plain } from '../../area'

export default plain('OrzSupplier')
