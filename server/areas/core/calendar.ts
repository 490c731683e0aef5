import { area } from '../../area'
import { table } from '../../rows'

/** Reminders, which only their creator can see. */
export default area(table('Calendar'), { ownedBy: 'user' })
