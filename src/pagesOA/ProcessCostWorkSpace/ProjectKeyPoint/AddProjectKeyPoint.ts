import { keyPoints } from './keyPoints'

export default keyPoints.form
