/** How a project gets on: plans, tasks, grants of authorities and what the buildings look like. */
import { reportApprovals } from './approvals'
import { buildingProgress } from './buildings'
import { plans } from './plans'
import { tasksToDo } from './tasks'
import { processPlans } from './timeline'

export { approvalTemplates } from './approvals'
export const progressRecords = [plans, tasksToDo, reportApprovals, buildingProgress, processPlans]
