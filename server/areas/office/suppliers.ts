/** The organisation's suppliers. */
import { plainAreas } from '../../area'

export default plainAreas('OrzSupplier')
