import { billings } from './billings'

export default billings.list
