import { opportunities } from './opportunities'

export default opportunities.detail
