/** Materials on their way from the order to the building. */
import { plain } from '../../area'

export default plain('MaterialTracking MaterialTrackingTemplate ProjectMaterialTrackingRecord', { readOnly: true })
