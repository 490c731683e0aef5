import { invoice } from './billings'

export default invoice.detail
