import { formBased, reports } from '../parts/reports'

/** The reports of the type that the menu entry is named after. */
export default reports({ title: at => at.name, where: at => formBased(at.name) }).list
