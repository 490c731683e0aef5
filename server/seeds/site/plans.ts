/*
 * Stores the schedules of a site: the construction plan and the master plan, both as trees of
 * phases. Each phase is written before its parts, which refer to it by ID, and its works become
 * separate tasks with the same dates. The calendar describes the main site, so all dates are
 * shifted for sites that began later. The class of the master plan is stored first because its
 * items carry the class's ID.
 */
import { opened, type Phase, phases, projectPhases, spanOf } from '../calendar'
import type { Site } from '../fill'
import { at, dateDaysAgo, stableId } from '../make'
import { peopleJson, userByName } from '../people'
import { tokenOf } from '../projectMenu'
import { store } from '../store'

/** Returns planned and actual dates. Future events have no actual dates. Other sites began later than the main one. */
function datesOf(item: Phase, site: Site) {
  // These are numbers of days ago, so a larger number is an earlier date and a negative one lies
  // in the future.
  const { begin, end, ended } = spanOf(item)
  // If the main site opened 600 days ago and this one began 400 days ago, the shift is 200. A
  // phase that began 450 days ago on the main site then began 250 days ago here, while one from
  // 150 days ago is still 50 days ahead and gets no actual start.
  const shift = opened - site.begun
  return {
    PlanBeginDate: dateDaysAgo(begin - shift),
    PlanEndDate: dateDaysAgo(end - shift),
    ActualStartDate: begin > shift ? dateDaysAgo(begin - shift) : null,
    ActualEndDate: ended && ended > shift ? dateDaysAgo(ended - shift) : null
  }
}

/**
 * Calls itself for the parts of an item. The extra fields are passed down, so every level keeps
 * them, but they can't override the ID, name or parent, which are set after them.
 */
function storeItems(site: Site, entity: string, menu: string, items: Phase[], extra: object, parent?: string): void {
  for (const [turn, item] of items.entries()) {
    // The ID depends on the project, the entity and the name, not on the parent. Names must
    // therefore be unique within a whole tree, or two items would share an ID.
    const ID = stableId(site.project, entity, item.name)
    const dates = datesOf(item, site)
    const common = { by: '王建国', at: at(site.begun + 8, '09:30'), NavToken: tokenOf(menu), ProjectState: 0 } as const
    store(entity, site.project, [
      {
        ...common,
        ...dates,
        ...extra,
        ID,
        Name: item.name,
        Parent_ID: parent ?? null,
        Sort: turn + 1,
        IsMilestone: Boolean(item.isMilestone),
        Remark: item.remark ?? ''
      }
    ])
    // The item's own ID becomes the parent of its parts. Sort starts again at 1 in each of these
    // calls, so it only orders siblings.
    storeItems(site, entity, menu, item.parts ?? [], extra, ID)
    store(
      'ProjectOther',
      site.project,
      (item.works ?? []).map(([Title, person], place) => ({
        ...common,
        ID: stableId(ID, 'work', place),
        ProjectPlan_ID: ID,
        Title,
        SysUser_ID: userByName(person).ID,
        SysUserInfo: peopleJson(person),
        StartDateTime: dates.PlanBeginDate,
        EndDateTime: dates.PlanEndDate,
        ActualStartDateTime: dates.ActualStartDate,
        ActualEndDateTime: dates.ActualEndDate,
        BasicTaskStatus: dates.ActualEndDate ? 2 : 1,
        Completion: dates.ActualEndDate ? 100 : 40,
        AnnexFile: '[]',
        Tags: '[]',
        Sort: place + 1
      }))
    )
  }
}

export default function plans(site: Site): void {
  // Smaller sites get just the first two phases, with all their parts and works.
  storeItems(site, 'ProjectPlan', '施工计划', site.isMain ? phases : phases.slice(0, 2), {})
  const ProjectNewPlanClass_ID = stableId(site.project, '总控计划')
  store('ProjectNewPlanClass', site.project, [
    { by: '王建国', at: at(site.begun + 9, '09:00'), ID: ProjectNewPlanClass_ID, Name: '总控计划' }
  ])
  storeItems(site, 'ProjectNewPlan', '总控计划', projectPhases, { ProjectNewPlanClass_ID })
}
