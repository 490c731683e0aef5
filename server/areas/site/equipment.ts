/** Cameras, stamps and certified workers. */
import { plainAreas } from '../../area'

export default plainAreas('ProjectStampManage ProjectWorker')
