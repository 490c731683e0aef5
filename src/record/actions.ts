/** What a detail offers for its record in every area. */
import { tellChange } from '@/common/changes'
import { ask } from '@/runtime/dialogs'
import { back, openPage } from '@/runtime/stack'
import type { Action, AnyRow, Area } from './area'

export interface StandardActions<R = AnyRow> {
  edit: Action<R>
  remove: Action<R>
}

const standard = ({ api, pages }: Area): StandardActions => ({
  edit: {
    text: '编辑',
    run: ({ ID }, { projectID, NavToken }) =>
      openPage(`${pages.folder}/${pages.form}`, { pageType: 'edit', proId: projectID, itemId: ID, NavToken })
  },
  remove: {
    text: '删除',
    danger: true,
    async run({ ID }, { projectID }) {
      if (!(await ask({ title: '温馨提示！', text: '确定要删除吗?' }))) return
      await api.remove(projectID, ID)
      tellChange({ kind: 'removed', id: ID })
      back()
    }
  }
})

export function actionsOf(area: Area): Action[] {
  const all = standard(area)
  return area.actions?.(all) ?? [...(area.form ? [all.edit] : []), all.remove]
}
