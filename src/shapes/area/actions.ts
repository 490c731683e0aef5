/** The standard actions on a record: edit, delete, approve, archive. */
import { refusesChange } from '@/approval/record'
import { emitChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import { confirmDeletion } from '@/runtime/dialogs'
import { openPage } from '@/runtime/stack'
import { approvalActions } from './approval'
import { archiveActions } from './archive'
import { type Action, type AnyRow, type Area, nameOf } from './area'
import { pageOf, queryOf, wayOut } from './ways'

/** Those that the area has no function or page for are missing where none are named. */
export interface StandardActions<R = AnyRow> {
  edit: Action<R>
  remove: Action<R>
  /** 发起审批 and 查看审批, where the area's records can be approved. */
  approve: Action<R>[]
  /** 发起审批 alone. */
  start: Action<R>[]
  /** 自动归档 and 手动归档, where its files can be put into the project's documents. */
  archive: Action<R>[]
}

/** `stays`: the record is one of a list, which stays open when something was done. */
export const standardActions = (area: Area, stays = false): StandardActions => ({
  edit: {
    text: '编辑',
    run(record, at) {
      if (area.approval?.fixed && refusesChange(record)) return
      openPage(pageOf(area, 'form'), { ...queryOf(area, at), pageType: 'edit', itemId: record.ID })
    }
  },
  remove: {
    text: '删除',
    danger: true,
    async run(record, at) {
      if (area.approval && refusesChange(record)) return
      const { ID } = record
      if (!(await confirmDeletion(nameOf(area, record), area.removal ?? { caption: '温馨提示！', title: '确定要删除吗?' }))) return
      const leave = wayOut(stays)
      await $tip.withLoading(area.api.remove?.(at, ID))
      emitChange({ kind: 'removed', id: ID })
      if (area.removed) $tip.toast(area.removed)
      leave()
    }
  },
  approve: approvalActions(area, stays),
  start: approvalActions(area, stays).slice(0, 1),
  archive: archiveActions(area, stays)
})

export function actionsOf(area: Area): Action[] {
  const all = standardActions(area)
  const { edit, remove } = area.api
  return area.actions?.(all) ?? [...(area.form && edit ? [all.edit] : []), ...all.approve, ...all.archive, ...(remove ? [all.remove] : [])]
}
