import { contractsBelow } from './contracts'

export default contractsBelow.form
