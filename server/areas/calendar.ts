import { area } from '../area'
import { table } from '../rows'

/** Everyone's own reminders. */
export const calendar = area(table('Calendar'), { ownedBy: 'user' })
