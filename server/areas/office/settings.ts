/** What the organisation has laid down for its projects and its staff. */
import { plain } from '../../area'

export default plain('OrzActualMeasurement OrzActualMeasurementVersion OrzProblemHandling OrzSchedulingPlan OrzSetting', { readOnly: true })
