/** The standard actions on a record: edit, delete, approve, archive. */
import { changeRefusal } from '@/approval/record'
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
  return {
    edit: {
      text: '编辑',
      refuse: record => area.approval?.fixed && changeRefusal(record, area.approval.fixed === 'final'),
      run: (record, at) => openPage(pageOf(area, 'form'), { ...queryOf(area, at), pageType: 'edit', itemId: record.ID })
    },
    remove: {
      text: '删除',
      danger: true,
      refuse: record => area.approval && changeRefusal(record, area.approval.fixed === 'final'),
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

/** Returns the actions in the menu of a detail. */
export function actionsOf(area: Area, all: StandardActions): Action[] {
  const { edit, remove } = area.api
  return area.actions?.(all) ?? [...(area.form && edit ? [all.edit] : []), ...all.approve, ...all.archive, ...(remove ? [all.remove] : [])]
}
