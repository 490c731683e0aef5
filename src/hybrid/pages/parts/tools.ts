/** The tabs of the model page with their entries, and the state of the tools. */
import { computed, ref, shallowRef } from 'vue'
import { showMessage } from '@/runtime/dialogs'
import { keepFile } from '../../panels/files'
import type { Measure } from '../../panels/measures'
import { fillTrees } from '../../panels/trees'
import type { Scene } from '../../scene/scene'

export interface Tool {
  name: string
  /** Name of an image in static/img/model/tabbar/ */
  icon: string
  entries?: readonly Tool[]
}

const pinKinds = [
  { name: '招标规划', icon: 'icon_zbgh' },
  { name: '质量安全问题', icon: 'icon_zlaq' },
  { name: '合同', icon: 'icon_ht' },
  { name: '签证单', icon: 'icon_qzd' },
  { name: '自建二维码', icon: 'icon_ewm' },
  { name: '批注', icon: 'icon_pz' },
  { name: '碰撞检测', icon: 'icon_pzjc' }
] as const
const measures = [
  { name: '距离测量', icon: 'icon_cljl' },
  { name: '角度测量', icon: 'icon_jdcl' },
  { name: '构件面积测量', icon: 'icon_gjmj' },
  { name: '体积测量', icon: 'icon_tj' }
] as const
const more = [
  { name: '搜索定位', icon: 'icon_location' },
  { name: '线框模式', icon: 'icon_xkmx' },
  { name: '爆炸效果', icon: 'icon_bz' },
  { name: '截图', icon: 'icon_screenshot' },
  { name: '第三人称视角', icon: 'icon_dsr' },
  { name: '视角列表', icon: 'icon_sj' },
  { name: '平移', icon: 'icon_py' },
  { name: '旋转', icon: 'icon_xz' },
  { name: '剖切', icon: 'icon_pq' }
] as const
const closeMeasure = { name: '关闭测量', icon: 'icon_gbcl' } as const

export const tabs = [
  { name: '目录树', icon: 'icon_tree' },
  { name: '构件属性', icon: 'icon_gjsx' },
  { name: '图钉', icon: 'icon_tu', entries: pinKinds },
  { name: '测量', icon: 'icon_cl', entries: [...measures, closeMeasure] },
  { name: '更多功能', icon: 'icon_more', entries: more }
] as const satisfies readonly Tool[]

export type Tab = (typeof tabs)[number]['name']
export type PinKind = (typeof pinKinds)[number]['name']
export type Entry = PinKind | Measure | (typeof more)[number]['name'] | '关闭测量'

/** Entries with a panel, which replaces the entries. */
const panels = new Set<string>([...pinKinds.map(({ name }) => name), '搜索定位', '爆炸效果', '视角列表', '平移', '旋转'])

/** The type and the values of a measurement. */
export interface Measured {
  kind: Measure
  numbers: string[]
}
/** Milliseconds until a result is hidden */
const readable = 5000

/** Whether a tool keeps the section. Most tools end it; a screenshot includes it. */
const keepsCut = (name: Entry): boolean => name === '截图' || name === '剖切' || !more.some(entry => entry.name === name)

export function useTools(scene: Scene) {
  const { commands, camera, pins, filter, selection } = scene
  const tab = ref<Tab>()
  /** The entry of the open panel or the current measurement. */
  const entry = ref<Entry>()
  const isCut = ref(false)
  const measured = shallowRef<Measured>()
  let timer: ReturnType<typeof setTimeout> | undefined

  const isFolded = computed(() => !!entry.value && panels.has(entry.value))
  const isOn = (name: Entry): boolean =>
    name === entry.value ||
    (name === '线框模式' && pins.wireframe.value) ||
    (name === '第三人称视角' && camera.mode.value === 2) ||
    (name === '剖切' && isCut.value)

  commands.OnMeasureResult = text => {
    const kind = measures.find(({ name }) => name === entry.value)?.name
    if (!kind) return
    measured.value = { kind, numbers: text.split(',') }
    clearTimeout(timer)
    timer = setTimeout(() => {
      measured.value = undefined
    }, readable)
  }

  function cut(on: boolean): void {
    if (on === isCut.value) return
    isCut.value = on
    if (on) commands.StartClip()
    else commands.StopClip()
  }

  /** Ends the current tool. The section stays, but taps select elements again. */
  function leave(): void {
    entry.value = undefined
    measured.value = undefined
    commands.StopMeasure()
    if (isCut.value) commands.SetClipBoxVisible(false)
  }

  function open(next: Entry | undefined): void {
    leave()
    entry.value = next
    const kind = measures.findIndex(({ name }) => name === next)
    if (kind >= 0) commands.StartMeasure(kind)
  }

  async function savePicture(): Promise<void> {
    const { image } = await camera.takePicture()
    keepFile(new File([image], `bim_${Date.now()}.png`, { type: image.type }))
  }

  const switches: Partial<Record<Entry, () => void>> = {
    线框模式: () => pins.SetWireFrame(!pins.wireframe.value),
    第三人称视角() {
      camera.setMode(camera.mode.value === 2 ? 0 : 2)
      if (camera.mode.value !== 2) return
      showMessage({ text: '单指转身，双指滑动行走' })
      // The trees show which elements are doors. Without them, the figure can't pass through doors.
      if (!scene.tree.isFilled.value) void fillTrees(scene).catch(() => {})
    },
    截图: () => void savePicture(),
    剖切() {
      cut(!isCut.value)
      if (!isCut.value) return
      // In third person, drags turn the figure instead of moving the section.
      camera.setMode(0)
      showMessage({ text: '双击模型，实现拖动剖切效果' })
    }
  }

  return {
    tab,
    entry,
    isFolded,
    isOn,
    measured,

    openTab(name: Tab): void {
      const isOpen = tab.value === name && !isFolded.value
      leave()
      pins.RemoveAllMarker()
      filter.reset()
      tab.value = isOpen ? undefined : name
      // The panel shows the properties of the selected element, so mark it again.
      if (tab.value === '构件属性') selection.show()
    },

    choose(name: Entry): void {
      const next = entry.value === name || name === '关闭测量' ? undefined : name
      const act = switches[name]
      if (!keepsCut(name)) cut(false)
      if (act) act()
      else open(next)
    },

    refresh(): void {
      leave()
      isCut.value = false
      camera.setMode(0)
      selection.clear()
      scene.Refresh()
    }
  }
}
