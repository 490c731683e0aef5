/*
 * Sets up a plan tree whose plans belong to an outline. `within` finds the outline by its version
 * name, and `complete` links a saved plan to an outline through the ID in the page's query.
 */
import { crud } from '@/api/crud'
import * as api from '@/api/DevelopmentNewPlan'
import { newPlan } from '@/entities/plan'
import { planTree } from '@/shapes/plan/plan'

/** Each menu entry has its own plan. */
export const newPlans = planTree({
  entity: newPlan,
  pages: { folder: '/pages/WorkSpace/DevelopmentNewPlan', form: 'AddDevelopmentNewPlan' },
  api: crud(api.getNewProjectPlan, api.AddProjectPlanNew, api.setProjectPlanNew, api.deleteProjectPlanNew),
  change: api,
  // Without a `Version` in the query the lookup uses an empty name. If no outline is found, the
  // result is undefined and adds no condition of its own.
  async within({ project: ProjectInfo_ID, query: { Version: name = '' } }) {
    const outline = await api.getProjectNewPlanClass({ ProjectInfo_ID, name })
    return outline ? { projectNewPlanClassID: outline.ID } : undefined
  },
  complete: ({ query }) => ({ ProjectNewPlanClass_ID: query.projectNewPlanClassID })
})
