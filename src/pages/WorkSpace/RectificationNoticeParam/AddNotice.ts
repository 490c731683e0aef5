import { area } from './area'

export default area.form
