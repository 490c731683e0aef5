import { receipt } from './billings'

export default receipt.form
