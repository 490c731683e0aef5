/** What a detail offers for its record in every area. */
import { tellChange } from '@/common/changes'
import { wayBack } from '@/common/pages'
import { ask } from '@/runtime/dialogs'
import { openPage } from '@/runtime/stack'
import { approvalActions } from './approval'
import { archiveActions } from './archive'
import type { Action, AnyRow, Area } from './area'

export interface StandardActions<R = AnyRow> {
  edit: Action<R>
  remove: Action<R>
  /** 发起审批 and 查看审批, where the area's records can be approved. */
  approve: Action<R>[]
  /** 自动归档 and 手动归档, where its files can be put into the project's documents. */
  archive: Action<R>[]
}

const standard = (area: Area): StandardActions => ({
  edit: {
    text: '编辑',
    run: ({ ID }, { projectID, NavToken }) =>
      openPage(`${area.pages.folder}/${area.pages.form}`, { pageType: 'edit', proId: projectID, itemId: ID, NavToken })
  },
  remove: {
    text: '删除',
    danger: true,
    async run({ ID }, { projectID }) {
      if (!(await ask({ title: '温馨提示！', text: '确定要删除吗?' }))) return
      const leave = wayBack()
      await area.api.remove(projectID, ID)
      tellChange({ kind: 'removed', id: ID })
      leave()
    }
  },
  approve: approvalActions(area),
  archive: archiveActions(area)
})

export function actionsOf(area: Area): Action[] {
  const all = standard(area)
  return area.actions?.(all) ?? [...(area.form ? [all.edit] : []), ...all.approve, ...all.archive, all.remove]
}
