/** The panel for an element: its properties, and the records linked to it, with a tab for each type. */
import { computed, reactive, ref, watch } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { getComponentTasks } from '@/api/ModelDesk'
import { getPropertyRows } from '@/api/ModelViewer'
import { __tree } from '@/common/trees'
import { createTurns } from '@/common/turns'
import { dateTime, person } from '@/entities/codecs'
import { useComponent } from '../panels/component'
import type { ComponentTab } from '../panels/componentTabs'
import { captionOf } from '../panels/lines'
import { groupProperties, type PropertyGroup } from '../panels/propertyGroups'
import type { SelectedElement } from '../scene/elements'
import type { Scene } from '../scene/scene'
import { createAddedProperties } from './addedProperties'

const tasks: ComponentTab = {
  name: '相关任务',
  load: (ProjectID, { ModelID, ID: ComID }) => getComponentTasks({ ProjectID, ModelID, ComID }),
  lines: {
    title: captionOf,
    facts: [
      ['创建人', 'CreatedUserInfo', person],
      ['责任人', 'ResponseUserInfo', person],
      ['创建时间', 'CreatedTime', dateTime]
    ]
  }
}

type Plan = AnyRecord & { Parent?: { ID: string } | null }
/** Converts plans to a numbered outline. Plans whose parent is missing are left out. */
export const outlineOf = (plans: readonly Plan[]) =>
  __tree(
    plans.filter(({ Parent }) => !Parent),
    null,
    plans,
    ({ Parent }, { ID }) => Parent?.ID === ID
  )

const outlined = (tab: ComponentTab): ComponentTab => ({
  ...tab,
  load: async (project, element) => outlineOf((await tab.load(project, element)) as Plan[]),
  lines: { ...tab.lines, title: plan => `${plan.No} ${tab.lines.title(plan)}` }
})

const planTable = 'ProjectProcessPlans'

/** The properties in the model, and those that users have added. */
const modelTabs = ['构件信息', '扩展属性'] as const

export function createComponentPanel(scene: Scene) {
  const isInfo = ref(false)
  const { element, nameOf, tabs, show } = useComponent(scene, () => isInfo.value)
  const { ids } = scene.selection
  const turns = createTurns()
  const records = computed(() => [...tabs.value.map(tab => (tab.table === planTable ? outlined(tab) : tab)), tasks])

  const panel = reactive({
    isInfo,
    /** All selected elements, and the one that the panel shows. */
    SelComponentList: ids,
    SelComponent: element,
    /** Returns the name of an element, and its number until the name has been loaded. */
    nameOf,
    /** Shows another one of the selected elements. */
    SelNavList: show as (one: SelectedElement) => void,

    tabs: computed(() => [...modelTabs, ...records.value.map(({ name }) => name)]),
    ShowInfoO: modelTabs[0] as string,
    PropertyLoading: false,
    propertys: [] as PropertyGroup[],
    /** The records of the open tab, and how they are displayed. */
    list: [] as readonly AnyRecord[],
    /** IDs of the ticked plans. They stay ticked as long as they are listed. */
    checked: [] as string[],
    lines: computed((): ComponentTab['lines'] | undefined => records.value.find(({ name }) => name === panel.ShowInfoO)?.lines),
    /** Properties that users have added to the element. */
    extendAttr: createAddedProperties(() => element.value),

    /** Loads the open tab (操作). */
    async caozuo(): Promise<void> {
      const one = element.value
      const isLast = turns.begin()
      panel.PropertyLoading = false
      if (!panel.isInfo || !one) return
      const tab = records.value.find(({ name }) => name === panel.ShowInfoO)
      panel.PropertyLoading = true
      try {
        if (panel.ShowInfoO === modelTabs[1]) await panel.extendAttr.Get()
        else if (tab) {
          panel.list = []
          const list = await tab.load(scene.project, one)
          if (!isLast()) return
          panel.list = list
          if (tab.table === planTable) panel.checked = panel.checked.filter(ID => list.some(plan => plan.ID === ID))
        } else {
          const rows = await getPropertyRows({ ProjectID: scene.project, ModelID: one.ModelID, glid: one.ID })
          if (isLast()) panel.propertys = groupProperties(one.ID, rows ?? [])
        }
      } finally {
        if (isLast()) panel.PropertyLoading = false
      }
    },

    /** Closes the panel. */
    CloseProp(): void {
      Object.assign(panel, { isInfo: false, propertys: [], list: [] })
    }
  })

  // For another element, open the first tab again.
  watch(element, (now, before) => {
    const isOther = now?.ModelID !== before?.ModelID || now?.ID !== before?.ID
    if (!isOther) return
    panel.ShowInfoO = modelTabs[0]
    Object.assign(panel, { propertys: [], list: [] })
    void panel.caozuo()
  })
  watch(
    () => [panel.isInfo, panel.ShowInfoO],
    () => void panel.caozuo()
  )
  return panel
}
