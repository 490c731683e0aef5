import { inspectionPoints } from './parts/pointArea'

export default inspectionPoints.form
