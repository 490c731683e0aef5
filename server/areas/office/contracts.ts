/** The organisation's contracts with its clients. */
import { plain } from '../../area'

export default plain('OrzBusinessContract', { readOnly: true, approval: { as: ['OrzBusinessContracts'], fixed: true } })
