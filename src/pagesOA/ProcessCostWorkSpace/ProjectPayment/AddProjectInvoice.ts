import { invoice } from './billings'

export default invoice.form
