/**
 * The outline of a plan: its list, and the form and detail of its items. The server moves items and changes their level; the outline
 * is then reloaded.
 *
 *   export const plans = planTree({
 *     entity: plan,
 *     pages: { folder: '/pages/WorkSpace/DevelopmentPlan', form: 'AddDevelopmentPlan' },
 *     api: crud(getProjectPlan, AddProjectPlanNew, setProjectPlanNew, deleteProjectPlanNew),
 *     change: { UpdateIsMilestone, SetMoveUpDown, SetLevelUpDown }
 *   })
 */

import { type Component, defineComponent, h } from 'vue'
import type { Crud } from '@/api/crud'
import type * as api from '@/api/DevelopmentPlan'
import { tomorrow } from '@/common/dates'
import { $tip } from '@/common/tip'
import { countBelow } from '@/common/trees'
import { people } from '@/entities/codecs'
import { misdated, type newPlan, type Plan, type PlanItem, type plan } from '@/entities/plan'
import type { FieldOf } from '@/forms/formList/fields'
import type { Query } from '@/runtime/address'
import { confirmDeletion } from '@/runtime/dialogs'
import { openPage } from '@/runtime/stack'
import { defineSharedList } from '@/store/sharedLists'
import { combineFilters } from '@/utils/where'
import { type Action, type Area, defineRecordArea } from '../area/area'
import { paragraph } from '../area/fields'
import { act, moves } from '../area/moving'
import { queryOf } from '../area/navigation'
import { hideIfEmpty } from '../blocks/blocks'
import type { PageContext } from '../pageContext'
import PlanList from './PlanList.vue'
import Spans from './Spans.vue'

interface Outline {
  entity: typeof plan | typeof newPlan
  pages: { folder: string; form: string }
  api: Crud
  change: Pick<typeof api, 'UpdateIsMilestone' | 'SetMoveUpDown' | 'SetLevelUpDown'>
  /** Selects one of the project's outlines: returns query parameters for its list and form, or `undefined` if the outline doesn't exist. */
  within?(at: PageContext): Promise<Query | undefined>
  /** Returns further fields of a new item. */
  complete?(at: PageContext): object
  /** Renders a work item on the card of its plan; takes `work` and `plan`. Without this component, items have no work items. */
  work?: Component
  actions?: Action<Plan>[]
}
/** The outline with its record area, as the list needs it. */
export type Planned = Outline & { area: Area }

/** The items of the outline that was shown last, from top to bottom. */
const listed = defineSharedList<Plan>('projectManagement', 'SET_BIDPLANLIST', 'BidPlanList')
const beside = ({ Parent }: Plan): Plan[] => listed.rows.filter(other => other.Parent === Parent)
/** Returns the ID of the previous item on the same level. */
const before = (item: Plan): string | undefined => {
  const items = beside(item)
  return items[items.findIndex(({ ID }) => ID === item.ID) - 1]?.ID
}

const date = <Code extends string>(code: Code, label: string): FieldOf<'date', Code> => ({
  code,
  label,
  el: 'date',
  startYear: 2020,
  required: false
})

/** Returns the first error in the dates of an item or of its work items. */
function misplanned(item: Partial<Plan>): string | undefined {
  const ofWorks = item.ProjectOthers?.map(work => {
    const fault =
      misdated('计划', work.StartDateTime, work.EndDateTime) ?? misdated('实际', work.ActualStartDateTime, work.ActualEndDateTime)
    return fault && `工作内容${work.Title}${fault}`
  })
  const ofItem = misdated('计划', item.PlanBeginDate, item.PlanEndDate) ?? misdated('实际', item.ActualStartDate, item.ActualEndDate)
  return ofItem ?? ofWorks?.find(Boolean)
}

export function planTree(outline: Outline): Record<'list' | 'form' | 'detail', Component> {
  const { entity, pages, api, change, work } = outline

  const level = (text: string, num: number, refuse: (item: Plan) => string | false): Action<Plan> => ({
    text,
    refuse,
    run: (item, { project: ProjectInfo_ID }) => {
      const { ID: id, Parent: parent } = item
      return act(
        entity.name,
        () => change.SetLevelUpDown({ ProjectInfo_ID, id, num, parent, neighbour: num === 3 ? before(item) : undefined }),
        `${text}成功！`
      )
    }
  })

  /** Returns how many items are stored below one. The list may have been loaded an hour ago. */
  async function countStoredBelow(id: string, at: PageContext): Promise<number> {
    const items = await $tip.withLoading(api.list?.(at, { where: combineFilters() }))
    const stored = (items ?? []).map((item): PlanItem => entity.read(item))
    return countBelow(stored, id, ({ Parent }) => Parent)
  }

  const { area, form, detail } = defineRecordArea(entity as typeof plan, {
    name: '计划',
    api,
    sharedList: listed,
    pages,
    form: () => [
      { code: 'Name', label: '计划事项', placeholder: '请输入' },
      { code: 'IsMilestone', label: '里程碑', el: 's', required: false },
      date('PlanBeginDate', '计划开始时间'),
      date('PlanEndDate', '计划结束时间'),
      date('ActualStartDate', '实际开始时间'),
      date('ActualEndDate', '实际结束时间'),
      { ...paragraph('Remark', '备注'), maxlength: 50 },
      work && { code: 'ProjectOthers', label: '工作内容', el: 'addWorkSpace', required: false }
    ],
    initial: () => ({ PlanBeginDate: tomorrow(), PlanEndDate: tomorrow() }),
    // The form shows the name of the responsible person, and keeps all other fields of a work item.
    fill: ({ ProjectOthers }) => ({
      ProjectOthers: (ProjectOthers ?? []).map(item => ({
        ...item,
        Name: item.SysUserInfo[0]?.UserName ?? '',
        SysUserInfo: people.write(item.SysUserInfo)
      })) as never
    }),
    refuse: ({ values }) => misplanned(values),
    complete: (values, { at, editing }) => ({
      ...values,
      ProjectState: 0,
      ...(!editing && { ...outline.complete?.(at), NavToken: at.token, Parent: at.query.Parent ?? '' })
    }),
    formTitle: editing => (editing ? '编辑' : '添加'),
    edited: '修改成功',
    // Skips the detail page of the item, or of its parent.
    back: { edited: 2, added: ({ query }) => (query.Parent ? 2 : 1) },

    detailTitle: '详情',
    blocks: [{ subject: 'Name', rows: [hideIfEmpty('备注', 'Remark')] }],
    more: Spans,
    actions: ({ edit, remove }) => [
      {
        text: '子计划',
        run: ({ ID }, at) => openPage(`${pages.folder}/${pages.form}`, { ...queryOf({ api }, at), Parent: ID })
      },
      edit,
      ...(outline.actions ?? []),
      ...moves<Plan>(entity.name, beside, ({ ID: id }, { project: ProjectInfo_ID }, isUp, neighbour) =>
        change.SetMoveUpDown({ ProjectInfo_ID, id, num: isUp ? 0 : 1, neighbour })
      ),
      level('升级', 2, ({ Parent }) => !Parent && '已是最高级，无法升级！'),
      level('降级', 3, item => beside(item)[0]?.ID === item.ID && '第一条数据，无法降级！'),
      {
        ...remove,
        async run({ ID, Name }, at) {
          const below = await countStoredBelow(ID, at)
          if (await confirmDeletion(Name, { caption: '温馨提示！', title: '确定要删除吗?', below }))
            await act(entity.name, async () => api.remove?.(at, ID))
        }
      }
    ]
  })
  return { list: defineComponent(() => () => h(PlanList, { plan: { ...outline, area } })), form, detail }
}
