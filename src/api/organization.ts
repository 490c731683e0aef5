/** The organisation's customers. */
import { get, named } from './endpoint'

export const GetCustomerUnit = get.bare('/api/Orz/Gobal/{orgID}/UnitList', named)
