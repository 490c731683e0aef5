/** What a detail offers for its record: what all areas have in common, and what is the area's own. */
import { tellChange } from '@/common/changes'
import { ask } from '@/runtime/dialogs'
import { back, openPage } from '@/runtime/stack'
import type { Action, Area } from './area'
import type { Place } from './place'

export function actionsOf({ api, pages, actions = [] }: Area, at: Place): { text: string; danger?: boolean; run: Action['run'] }[] {
  const edit: Action = {
    text: '编辑',
    run: ({ ID }) => openPage(`${pages.folder}/${pages.form}`, { pageType: 'edit', proId: at.projectID, itemId: ID })
  }
  const remove: Action = {
    text: '删除',
    danger: true,
    async run({ ID }) {
      if (!(await ask({ title: '温馨提示！', text: '确定要删除吗?' }))) return
      await api.remove(at.projectID, ID)
      tellChange({ kind: 'removed', id: ID })
      back()
    }
  }
  return [edit, ...actions, remove]
}
