/** Whom the organisation buys from. */
import { plainAreas } from '../../area'

export default plainAreas('OrzSupplier')
