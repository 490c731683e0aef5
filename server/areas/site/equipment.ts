/** Cameras, stamps and certified workers. */
import { plain } from '../../area'

export default plain('ProjectStampManage ProjectWorker')
