/** The business lines that are run from the office. */
import { bidAgency } from './bidAgency'
import { costConsulting } from './cost'
import { investmentConsulting } from './investment'
import { processCost } from './processCost'
import { supervisionContracts } from './supervision'
import { tender } from './tender'

export const businessLines = [costConsulting, processCost, bidAgency, tender, investmentConsulting, supervisionContracts]
