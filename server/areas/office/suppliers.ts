/** Suppliers, and what materials cost. */
import { plain } from '../../area'

export default plain('OrzMaterialPrice OrzSupplier')
