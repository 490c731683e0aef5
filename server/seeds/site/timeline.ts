import { elementsOf } from '../../../scripts/models-pack'
import { tower } from '../../../scripts/models-tower'
import type { Site } from '../fill'
import { at, day, stableId } from '../make'
import { store } from '../store'
import { modelID } from './drawings'
import { type Item, schedule } from './plans'

const schemeID = (site: Site, name: string): string => stableId(site.project, 'process plan', name)

/** The plan as a chart shows it, and one that lets the demo model grow storey by storey. */
export default function processPlans(site: Site): void {
  const common = { by: '马超群', at: at(120, '09:00') } as const
  const [works, storeys] = ['施工进度计划', '综合楼主体进度']
  store('ProjectProcessPlanSchemes', site.project, [
    { ...common, ID: schemeID(site, works), Name: works },
    { ...common, ID: schemeID(site, storeys), Name: storeys }
  ])

  const task = (scheme: string, { name, begin, days, late }: Item, Parent_ID: string | null, RelationComponent = '[]') => ({
    ...common,
    ID: stableId(schemeID(site, scheme), name),
    ProjectProcessPlanScheme_ID: schemeID(site, scheme),
    Name: name,
    Parent_ID,
    PlanStart: day(begin),
    PlanEnd: day(begin - days),
    ActualStart: begin > 0 ? day(begin) : null,
    ActualEnd: late === undefined ? null : day(begin - days - late),
    RelationComponent
  })
  for (const item of schedule) {
    const whole = task(works, item, null)
    store('ProjectProcessPlan', site.project, [whole, ...(item.parts ?? []).map(part => task(works, part, whole.ID))])
  }

  const parts = elementsOf(tower)
  for (const [level, storey] of [...new Set(parts.map(part => part.storey))].entries()) {
    const begin = 118 - level * 14
    const elements = parts.filter(part => part.storey === storey).map(({ id }) => ({ ModelID: modelID(site.project, 0), ID: String(id) }))
    const item: Item = { name: `${storey}主体及幕墙`, begin, days: 12, late: begin > 16 ? level % 3 : undefined }
    store('ProjectProcessPlan', site.project, [task(storeys, item, null, JSON.stringify(elements))])
  }
}
