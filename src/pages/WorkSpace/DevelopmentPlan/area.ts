/*
 * Sets up the project's plan tree and adds an action that lets the server generate plans. The
 * action asks for confirmation with `rules` as its text, and only then sends the request through
 * `act`.
 */
import { crud } from '@/api/crud'
import * as api from '@/api/DevelopmentPlan'
import { plan } from '@/entities/plan'
import { showConfirm } from '@/runtime/dialogs'
import { act } from '@/shapes/area/moving'
import { planTree } from '@/shapes/plan/plan'
import WorkItem from './parts/WorkItem.vue'

/**
 * The line breaks inside this template string are part of the text, so indenting the lines would
 * change what the dialog receives.
 */
const rules = `1、第一次生成时，根据项目的工作内容进行生成项目进度计划。
2、再次生成时，如果项目工作事项有变化，仅根据新增的事项添加新的进度计划。
3、上次生成的计划与手动添加的计划保持不动。`

export const plans = planTree({
  entity: plan,
  pages: { folder: '/pages/WorkSpace/DevelopmentPlan', form: 'AddDevelopmentPlan' },
  api: crud(api.getProjectPlan, api.AddProjectPlanNew, api.setProjectPlanNew, api.deleteProjectPlanNew),
  change: api,
  work: WorkItem,
  actions: [
    {
      text: '生成计划',
      // A declined dialog ends the action before any request is sent.
      async run(_, { project: ProjectInfo_ID, token: navtoken }) {
        if (!(await showConfirm({ title: '确定生成计划？', text: rules, confirmText: '生成' }))) return
        await act(plan.name, () => api.AddNewCreatePlans({ ProjectInfo_ID, navtoken, ProjectState: 0 }), '计划生成成功')
      }
    }
  ]
})
