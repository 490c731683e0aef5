/** Cameras, stamps and certified workers. */
import { plain } from '../../area'

export default plain('ProjectDeviceList ProjectDeviceSource ProjectStampManage ProjectWorker')
