import { contracts } from './contracts'

export default contracts.form
