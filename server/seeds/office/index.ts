/** The organisation's office: its menu and settings, customers, contracts, suppliers and notices. */
import { businessContracts } from './contracts'
import { customerRelations, customerUnits } from './customers'
import { officeMenus } from './menu'
import { calendars, officeNotices } from './notices'
import { purchasing } from './purchasing'
import { officeSettings } from './settings'

export { systemSettings } from './settings'
/** What a small organisation has too. */
export const officeBasics = [officeMenus, officeSettings]
export const officeRecords = [customerUnits, customerRelations, businessContracts, purchasing, officeNotices, calendars]
