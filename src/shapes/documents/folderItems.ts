/** The folders and files of one level, and the actions on them. */
import { type Ref, watch } from 'vue'
import { actOn } from '@/common/actOn'
import { emitChange, onChange } from '@/common/changes'
import { $tip } from '@/common/tip'
import { usePagedList } from '@/components/list/pagedList'
import { createMergedEdit } from '@/entities/edit'
import type { FormValues } from '@/forms/formList/fields'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import FolderChoice from '@/forms/pickers/tree/FolderChoice.vue'
import type { FileNode } from '@/forms/pickers/tree/folders'
import { confirmDeletion, showMessage } from '@/runtime/dialogs'
import { openDialog } from '@/runtime/present'
import { errorText } from '@/utils/request'
import type { Doc, FolderView, Library } from './documents'
import { useSelection } from './selection'

export type Item = Doc & { isFolder: boolean }

/**
 * Copies each record instead of changing the library's own object, and tags it with its kind,
 * since folders and files share one list afterwards.
 */
const items = (docs: readonly unknown[], isFolder: boolean): Item[] => (docs as readonly Doc[]).map(doc => ({ ...doc, isFolder }))

export function useFolderItems(library: Library, folderView: Ref<FolderView>) {
  /** Folders aren't paginated, and are listed before the files. The pages of the list run through both. */
  let folders: readonly Item[] = []
  // The first page fetches the folders and keeps them; later pages take their remaining folders
  // from there and ask the server only for files.
  const list = usePagedList<Item>(async ({ take, skip }) => {
    const current = folderView.value
    if (skip) {
      // With 20 folders, `take` 15 and `skip` 15, this yields the last 5 folders, and the request
      // below asks for 10 files from 0. At `skip` 30 no folder is left, so it asks for 15 files
      // from 10.
      const shown = folders.slice(skip, skip + take)
      const page = { take: take - shown.length, skip: Math.max(0, skip - folders.length) }
      // No files are requested while folders alone fill the page.
      return page.take ? [...shown, ...items(await library.files(current, page), false)] : shown
    }
    const [before, files] = await Promise.all([library.folders(current), library.files(current, { take, skip })])
    // The user may have opened another folder meanwhile. A late answer must not replace the
    // folders by which the later pages of the new view are calculated.
    if (current === folderView.value) folders = items(before, true)
    // Up to `take` files were fetched, so the folders push the surplus off the page: with 4
    // folders, 11 files remain, and `skip` 15 continues at file 11.
    return [...items(before, true), ...items(files, false)].slice(0, take)
  }, 15)

  const selection = useSelection(() => list.rows)
  function load() {
    selection.clear()
    return list.reload()
  }
  // Runs at once for the first load, then whenever `folderView` gets a new object. Changing a
  // property within the object isn't enough.
  watch(folderView, load, { immediate: true })

  /** Reloads the list, and that of the previous page, which may show some of the items or their folder. */
  const reload = () => emitChange({ kind: 'arranged', entity: library.pages })
  onChange(change => change.kind === 'arranged' && change.entity === library.pages && void list.reload(true))

  /** Runs an action for each item, sequentially, and ignores its errors. */
  async function each(chosen: readonly Item[], act: (item: Item) => Promise<unknown>) {
    $tip.loading()
    // One failure doesn't stop the remaining items, and the list is reloaded in any case.
    for (const item of chosen) await act(item).catch(() => undefined)
    $tip.loaded()
    selection.clear()
    reload()
  }

  return {
    list,
    selection,
    reload,

    async addFolder() {
      // Taken before the dialog opens, so the new folder is added to the level where the user
      // started.
      const current = folderView.value
      const saved = await openFormDialog({
        title: '新增文件夹',
        fields: [
          { code: 'dadName', label: '父文件夹', disabled: true, required: false },
          { code: 'Name', label: '文件夹名称' }
        ],
        values: { dadName: current.folder?.Name ?? '全部文件夹' },
        save: ({ Name }) => library.addFolder(current, String(Name))
      })
      if (saved) reload()
    },

    async rename() {
      const item = selection.one()
      if (!item) return
      const current = folderView.value
      const fields = library.fields(item.isFolder)
      const saveEdit = createMergedEdit({
        opened: item,
        // `undefined` if the item was deleted meanwhile, as the library then returns an empty
        // list.
        newest: async () => items(await library.newest(current, item.ID, item.isFolder), item.isFolder)[0],
        valuesOf: (doc): FormValues => Object.fromEntries(fields.map(({ code = '' }) => [code, Reflect.get(doc, code)])),
        send: (values, stored) => library.edit(current, stored, item.isFolder, values)
      })
      const saved = await openFormDialog({
        title: item.isFolder ? '修改文件夹' : '修改文件',
        fields,
        values: { ...item },
        save: saveEdit
      })
      if (!saved) return
      selection.clear()
      reload()
    },

    async remove() {
      const current = folderView.value
      // Read once, so that exactly the items named in the confirmation are deleted.
      const { chosen } = selection
      const isSure = await confirmDeletion(chosen.map(({ Name }) => Name).join('、'), {
        caption: '提示',
        title: `确定删除选定的${chosen.length}个对象？`
      })
      if (isSure) await each(chosen, item => actOn(item, () => library.remove(current, item, item.isFolder)))
    },

    async move() {
      const current = folderView.value
      const without = selection.chosen.filter(({ isFolder }) => isFolder).map(({ ID }) => ID)
      const folder = await openDialog<FileNode>(FolderChoice, { ProjectID: current.project, title: '移动至', root: true, without })
      if (!folder) return
      // A choice without an ID is the top level, which `move` expects as `null`.
      const target = folder.ID ? { ID: folder.ID, Name: folder.Name ?? '' } : null
      await each(selection.chosen, async item => {
        // Both outcomes become a text, so each item reports its own result. A library without
        // `move` yields no text and no message.
        const text = await library.move?.(current, item, item.isFolder, target).then(
          () => `${item.Name}移动成功`,
          error => `移动失败：${errorText(error)}`
        )
        if (text) showMessage({ text, position: 'bottom' })
      })
    }
  }
}
