/** The standard actions on a record: edit, delete, approve, archive. */
import { finalRefusal, pendingRefusal } from '@/approval/record'
import { emitChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import { confirmDeletion } from '@/runtime/dialogs'
import { openPage } from '@/runtime/stack'
import { approvalActions } from './approval'
import { archiveActions } from './archive'
import { type Action, type AnyRow, type Area, nameOf } from './area'
import { createGoBackUnless, pageOf, queryOf } from './navigation'

/** The actions that areas can use. By default, an area has those for which it has a page or an api function. */
export interface StandardActions<R = AnyRow> {
  edit: Action<R>
  remove: Action<R>
  /** 发起审批 and 查看审批, if the area has `approval`. */
  approve: Action<R>[]
  /** Only 发起审批. */
  start: Action<R>[]
  /** 自动归档 and 手动归档, if the area has `archive`. */
  archive: Action<R>[]
}

/** Returns the standard actions. With `stays`, the page stays open after an action: the record is a card in a list. */
export function standardActions(area: Area, stays = false): StandardActions {
  const approve = approvalActions(area, stays)
  const refuse: Action['refuse'] = area.approval?.isFinal ? finalRefusal : undefined
  return {
    edit: {
      text: '编辑',
      refuse,
      run: (record, at) => openPage(pageOf(area, 'form'), { ...queryOf(area, at), pageType: 'edit', itemId: record.ID })
    },
    remove: {
      text: '删除',
      danger: true,
      refuse,
      async run(record, at) {
        const { ID } = record
        if (!(await confirmDeletion(nameOf(area, record), area.removal ?? { caption: '温馨提示！', title: '确定要删除吗?' }))) return
        const leave = createGoBackUnless(stays)
        await $tip.withLoading(area.api.remove?.(at, ID))
        emitChange({ kind: 'removed', id: ID })
        if (area.removed) $tip.toast(area.removed)
        leave()
      }
    },
    approve,
    start: approve.slice(0, 1),
    archive: archiveActions(area, stays)
  }
}

/** Returns the actions with a reason why they can't be used while the approval of the record is pending, except for harmless ones. */
const locked = ({ approval }: Area, actions: Action[]): Action[] =>
  approval
    ? actions.map(action =>
        action.duringApproval || action.link
          ? action
          : { ...action, refuse: (record, at) => action.refuse?.(record, at) || pendingRefusal(record) }
      )
    : actions

/** Returns the actions in the menu of a detail. */
export function actionsOf(area: Area, all: StandardActions): Action[] {
  const { edit, remove } = area.api
  const usual = () => [...(area.form && edit ? [all.edit] : []), ...all.approve, ...all.archive, ...(remove ? [all.remove] : [])]
  return locked(area, area.actions?.(all) ?? usual())
}
/** Returns the next steps of a record, of which the first that can be used is a button. */
export const nextOf = (area: Area, all: StandardActions): Action[] => locked(area, area.next?.(all) ?? all.start)
/** Returns the buttons on a card. */
export const buttonsOf = (area: Area): Action[] => locked(area, area.list?.buttons?.(standardActions(area, true)) ?? [])
