import { area } from './parts/pointArea'

export default area.form
