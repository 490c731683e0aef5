import { materials } from './materials'

export default materials.detail
