/*
 * Turns a contract plan into a tender through a small dialog. The action loads the project's
 * tender stages, lets the user pick a stage and a category, and posts the plan's own data together
 * with these choices. Only a confirmed dialog marks the plan as stale and leaves the page.
 */
import { GetProjectStateList, PostBidStart } from '@/api/ContractPlan'
import { emitChange } from '@/common/changes'
import { createGoBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import { type ContractPlan, contractPlan, stateOf } from '@/entities/contractPlan'
import { BidType } from '@/entities/tender'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import type { Action } from '@/shapes/area/area'

/** Creates a tender for a plan, once. */
export const putOut: Action<ContractPlan> = {
  text: '生成招投标',
  // Any truthy state blocks the action, which is what keeps a plan from being put out twice.
  refuse: plan => (stateOf(plan) ? '所选的数据没有"未生成"的数据' : undefined),
  async run(plan, { project: ProjectInfo_ID }) {
    const leave = createGoBack()
    const stages = await $tip.withLoading(GetProjectStateList({ ProjectInfo_ID }))
    const isCreated = await openFormDialog({
      title: '生成招投标',
      confirmText: '确定',
      decides: true,
      fields: [
        { code: 'ProjectState', label: '招标阶段', el: 'picks', list: stages.map(({ Key }) => Key) },
        { code: 'BidType', label: '招标类别', el: 'picks', list: BidType }
      ],
      // The picker works with each stage's `Key`, but the request needs its `Value`, hence the
      // lookup. The fixed fields follow the written plan, so they override fields of the same name
      // in it.
      save: ({ ProjectState, BidType }) =>
        PostBidStart(
          [
            {
              ...contractPlan.write(plan),
              BidType,
              ProjectState: stages.find(({ Key }) => Key === ProjectState)?.Value,
              AnnexFile: '[]',
              StandardSegmentIdentifier: '[]',
              checked: true,
              isPUT: true,
              No: '1',
              NavToken: '',
              Parent: { ID: '0' }
            }
          ],
          { ProjectInfo_ID }
        )
    })
    if (!isCreated) return
    emitChange({ kind: 'stale', id: plan.ID })
    await $tip.success('发起招投标成功！')
    leave()
  }
}
