import { stages } from './stages'

export default stages.form
