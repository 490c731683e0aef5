import { area } from '../../area'
import { table } from '../../rows'

/** Everyone's own reminders. */
export default area(table('Calendar'), { ownedBy: 'user' })
