/** What a user does with the folders and files of one level. */
import { type Ref, watch } from 'vue'
import { usePagedList } from '@/components/list/pagedList'
import { askForm } from '@/forms/formList/askForm'
import FolderChoice from '@/forms/pickers/tree/FolderChoice.vue'
import type { FileNode } from '@/forms/pickers/tree/folders'
import { ask, showMessage } from '@/runtime/dialogs'
import { present } from '@/runtime/present'
import type { Doc, Library, Shelf } from './documents'
import { useTicks } from './ticks'

export type Item = Doc & { isFolder: boolean }

export function useShelf(library: Library, shelf: Ref<Shelf>) {
  /** How many folders stand before the files, which alone come page by page. */
  let folders = 0
  const list = usePagedList<Item>(async ({ take, skip }) => {
    const here = shelf.value
    const before = skip ? [] : ((await library.folders(here)) as Doc[])
    if (!skip) folders = before.length
    const files = (await library.files(here, { take, skip: Math.max(0, skip - folders) })) as Doc[]
    return [...before.map(doc => ({ ...doc, isFolder: true })), ...files.map(doc => ({ ...doc, isFolder: false }))]
  }, 15)

  const ticks = useTicks(() => list.rows)
  function reload(keep = true) {
    ticks.clear()
    return list.reload(keep)
  }
  watch(shelf, () => reload(false), { immediate: true })

  /** Does something with every ticked item, one after another, and shows what has come of it. */
  async function each(act: (item: Item) => Promise<unknown>) {
    for (const item of ticks.chosen) await act(item).catch(() => undefined)
    await reload()
  }

  return {
    list,
    ticks,

    async addFolder() {
      const here = shelf.value
      const saved = await askForm({
        title: '新增文件夹',
        fields: [
          { code: 'dadName', label: '父文件夹', disabled: true, required: false },
          { code: 'Name', label: '文件夹名称' }
        ],
        values: { dadName: here.folder?.Name ?? '全部文件夹' },
        save: ({ Name }) => library.addFolder(here, String(Name))
      })
      if (saved) await reload()
    },

    async rename() {
      const item = ticks.one()
      if (!item) return
      const here = shelf.value
      const saved = await askForm({
        title: item.isFolder ? '修改文件夹' : '修改文件',
        fields: library.fields(item.isFolder),
        values: { ...item },
        save: values => library.edit(here, item, item.isFolder, values)
      })
      if (saved) await reload()
    },

    async remove() {
      const here = shelf.value
      if (await ask({ title: '提示', text: `确定删除选定的${ticks.chosen.length}个对象？`, cancel: true }))
        await each(item => library.remove(here, item, item.isFolder))
    },

    async move() {
      const here = shelf.value
      const without = ticks.chosen.filter(({ isFolder }) => isFolder).map(({ ID }) => ID)
      const folder = await present<FileNode>(FolderChoice, { ProjectID: here.project, title: '移动至', root: true, without })
      if (!folder) return
      const target = folder.ID ? { ID: folder.ID, Name: folder.Name ?? '' } : null
      await each(async item => {
        const moved = await library.move?.(here, item, item.isFolder, target).then(
          () => true,
          () => false
        )
        showMessage({ text: moved ? `${item.Name}移动成功` : '移动失败' })
      })
    }
  }
}
