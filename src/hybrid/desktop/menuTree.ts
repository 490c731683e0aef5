/** The directory tree, and sets of elements that the user can select again. They aren't saved. */
import { computed, reactive } from 'vue'
import { showError } from '@/runtime/dialogs'
import { fillTrees } from '../panels/trees'
import type { SelectedElement } from '../scene/elements'
import type { Scene } from '../scene/scene'
import type { TreeKind } from '../scene/tree'

export interface SelectionSet {
  name: string
  checked: boolean
  /** The elements of the set. */
  relationData: readonly SelectedElement[]
}

const titles = { 1: '目录树（一）', 2: '目录树（二）' }

/** `refresh` resets the view with its tools. */
export function createMenuTree(scene: Scene, refresh: () => void) {
  const { tree, selection, highlight } = scene

  const menu = reactive({
    menuType: tree.kind,
    menuTitle: computed(() => titles[tree.kind.value]),
    isLoading: false,
    selectSetData: [] as SelectionSet[],
    /** The set that is being renamed. */
    editSelectSet: undefined as SelectionSet | undefined,

    /** Loads the trees of all open models. */
    async Get(): Promise<void> {
      menu.isLoading = true
      await fillTrees(scene).finally(() => {
        menu.isLoading = false
      })
    },
    /** Shows all elements again, and switches to the other tree. */
    loadTrees(kind: TreeKind): void {
      refresh()
      tree.use(kind)
    },

    /** Adds an empty set of elements. */
    addSelectSet(): void {
      const count = menu.selectSetData.length
      const last = Number.parseInt(menu.selectSetData.at(-1)?.name.split('_')[1] ?? '', 10) || 0
      menu.selectSetData.push({ name: `选择集_${Math.max(count, last) + 1}`, checked: false, relationData: [] })
    },

    /** Returns the ticked set, and tells the user if none or several are ticked. */
    checkSelectSet(): SelectionSet | undefined {
      const [set, ...others] = menu.selectSetData.filter(({ checked }) => checked)
      if (!set) return void showError('请勾选一条选择集')
      return others.length ? void showError('只能选择一条') : set
    },

    /** Puts the selected elements into the ticked set. */
    relation(): void {
      const set = menu.checkSelectSet()
      if (!set) return
      set.relationData = selection.getSelectedId()
      highlight.SetModelElementColor(set.relationData)
    },

    /** Deletes the ticked sets. */
    delect(): void {
      const unchecked = menu.selectSetData.filter(({ checked }) => !checked)
      if (unchecked.length === menu.selectSetData.length) showError('请选择需要删除的数据')
      menu.selectSetData = unchecked
    },

    /** Begins to rename the ticked set. */
    edit(): void {
      menu.editSelectSet = menu.checkSelectSet()
    },
    /** Renames it. An emptied field keeps the old name. */
    editName(name: string): void {
      if (menu.editSelectSet && name.trim()) menu.editSelectSet.name = name
      menu.editSelectSet = undefined
    }
  })
  return menu
}
