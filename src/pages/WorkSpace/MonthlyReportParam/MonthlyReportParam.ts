import { formBased, reports } from '../parts/reports'

/** The reports of the kind that the menu entry is called by. */
export default reports({ title: at => at.name, where: at => formBased(at.name) }).list
