import { area } from './area'

export default area.detail
