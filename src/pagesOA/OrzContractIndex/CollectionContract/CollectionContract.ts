import { contracts } from './contracts'

export default contracts.list
