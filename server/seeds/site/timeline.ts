/*
 * Seeds two schemes for the schedule: one that is only marked to show the project's plan, and one
 * with a row for each storey of the demo model. Each row lists the model elements of its storey,
 * which ties the dates to the parts that are built in that time.
 */
import { elementsOf } from '../../../scripts/models-pack'
import { tower } from '../../../scripts/models-tower'
import { towerStoreys } from '../calendar'
import type { Site } from '../fill'
import { at, dateDaysAgo, stableId } from '../make'
import { store } from '../store'
import { modelID } from './drawings'

/** The project's plan for the chart, and a plan that builds up the demo model storey by storey. */
export default function processPlans(site: Site): void {
  const common = { by: '马超群', at: at(120, '09:00') } as const
  // Calculated up front because each storey's row refers to this scheme.
  const storeys = stableId(site.project, 'process plan', '综合楼主体进度')
  store('ProjectProcessPlanSchemes', site.project, [
    { ...common, Name: '施工进度计划', ShowsPlan: true },
    { ...common, ID: storeys, Name: '综合楼主体进度' }
  ])

  const parts = elementsOf(tower)
  // A Set keeps the order in which storeys first appear, and level is the position in it, not a
  // floor number.
  for (const [level, storey] of [...new Set(parts.map(part => part.storey))].entries()) {
    // Days since the start. A storey without an entry starts today and, like later ones, has no
    // actual start.
    const begin = towerStoreys[storey] ?? 0
    const elements = parts.filter(part => part.storey === storey).map(({ id }) => ({ ModelID: modelID(site.project, 0), ID: String(id) }))
    // Storeys take 12 days, plus a delay of 0 to 2. Beginning 20 days ago at level 2, the plan
    // ends 8 days ago and the work 6 days ago. The limit of 16 keeps actual ends in the past.
    const isDone = begin > 16
    store('ProjectProcessPlan', site.project, [
      {
        ...common,
        Name: `${storey}主体及幕墙`,
        ProjectProcessPlanScheme_ID: storeys,
        Parent_ID: null,
        PlanStart: dateDaysAgo(begin),
        PlanEnd: dateDaysAgo(begin - 12),
        ActualStart: begin > 0 ? dateDaysAgo(begin) : null,
        ActualEnd: isDone ? dateDaysAgo(begin - 12 - (level % 3)) : null,
        RelationComponent: JSON.stringify(elements)
      }
    ])
  }
}
