/** Actual measurements of what was built. */
import { plain } from '../../area'

export default plain('ProjectActualMeasurement ProjectActualMeasurementItem ProjectActualMeasurementRecored')
