/** Puts the attachments of a record into the project's documents, once. */
import { AutoArchive, HandleArchive } from '@/api/commons'
import { emitChange } from '@/common/changes'
import { GetPath } from '@/common/menu'
import { $tip } from '@/common/tip'
import { workMenuOf } from '@/components/menus/projectMenu'
import FolderChoice from '@/forms/pickers/tree/FolderChoice.vue'
import type { FileNode } from '@/forms/pickers/tree/folders'
import { showConfirm, showMessage } from '@/runtime/dialogs'
import { openDialog } from '@/runtime/present'
import { type Action, type AnyRow, type Area, nameOf } from './area'
import { createGoBackUnless } from './navigation'

/**
 * Both actions share `refuse` and `archive` and differ only in how the target folder is found: by
 * a path from the menu, or by the user's choice.
 */
export function archiveActions(area: Area, stays = false): Action[] {
  if (!area.archive) return []
  const Url = area.entity.name
  // An undefined `heading` makes `headingsOf` fall back to `Name`, so these messages ignore the
  // area's own heading fields.
  const called = (record: AnyRow) => nameOf({ ...area, heading: undefined }, record)

  function refuse(record: AnyRow): string | undefined {
    if (!record.AnnexFile.length) return `${called(record)}没有需要归档的文件!`
    if (record.IsArchive) return `${called(record)}已归档,不需要重复归档操作！`
  }

  // `send` is a function so that the request starts only here, under the loading indicator. If the
  // wait rejects, the event, the message and `leave` are all skipped.
  async function archive(record: AnyRow, send: () => Promise<unknown>) {
    const leave = createGoBackUnless(stays)
    await $tip.withLoading(send())
    emitChange({ kind: 'stale', id: record.ID })
    showMessage({ text: `${called(record)}归档成功！` })
    leave()
  }

  const automatic: Action = {
    text: '自动归档',
    duringApproval: true,
    refuse,
    async run(record, { project: ProjectID, token }) {
      // The path is needed before the question, which shows it; the same value is then sent.
      const path = GetPath(token, await $tip.withLoading(workMenuOf(ProjectID)))
      const isSure = await showConfirm({
        title: '确定自动归档？',
        name: called(record),
        text: `确定后在《项目资料》中自动生成文件夹：${path}`,
        confirmText: '归档'
      })
      if (isSure) await archive(record, () => AutoArchive({ path }, { ProjectID, Url, ID: record.ID }))
    }
  }
  const manual: Action = {
    text: '手动归档',
    duringApproval: true,
    refuse,
    async run(record, { project: ProjectID }) {
      // A dialog closed without a folder gives undefined, and nothing is sent.
      const selectID = (await openDialog<FileNode>(FolderChoice, { ProjectID, title: '归档至' }))?.ID
      if (selectID) await archive(record, () => HandleArchive({ ProjectID, Url, ID: record.ID, selectID }))
    }
  }
  return [automatic, manual]
}
