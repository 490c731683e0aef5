import { receipt } from './receipt'

export default receipt.form
