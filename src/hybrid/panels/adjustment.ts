/** Gives elements a colour, an opacity and a place of their own. They keep them through every reset. */
import { reactive, ref } from 'vue'
import { type Colour, colourOf } from '../scene/elements'
import type { Scene } from '../scene/scene'

/** The colours of building services, as drawings have them. */
export const colorData: readonly [name: string, colour: string][] = [
  ['冷、热水供水管', '255,153,0'],
  ['冷、热水回水管', '255,153,0'],
  ['冷冻水供水管', '0,255,255'],
  ['冷冻水回水管', '0,255,255'],
  ['冷却水供水管', '102,153,255'],
  ['冷却水回水管', '102,153,255'],
  ['热水供水管', '255,0,255'],
  ['热水回水管', '255,0,255'],
  ['冷凝水管', '0,0,255'],
  ['冷媒管', '102,2,255'],
  ['空调补水管', '0,153,50'],
  ['膨胀水管', '51,153,153'],
  ['软化水管', '0,128,128'],
  ['消防栓管', '255,0,0'],
  ['自喷管', '255,0,255'],
  ['生活给水管', '0,255,0'],
  ['热水给水管', '128,0,0'],
  ['污水-重力', '153,153,0'],
  ['污水-压力', '0,128,128'],
  ['重力-废水', '153,51,51'],
  ['压力-废水', '102,153,255'],
  ['雨水管', '255,255,0'],
  ['通气管', '51,0,51'],
  ['窗玻璃冷却水幕', '255,124,128'],
  ['柴油机供油管', '255,0,255'],
  ['柴油机回油管', '102,0,255'],
  ['强电桥架', '255,0,255'],
  ['弱电桥架', '0,255,255'],
  ['消防桥架', '255,0,0'],
  ['厨房排油烟', '153,51,51'],
  ['排烟', '128,128,0'],
  ['排风', '255,153,0'],
  ['新风', '0,255,0'],
  ['正压送风', '0,0,255'],
  ['空调回风', '255,153,255'],
  ['空调送风', '102,153,255'],
  ['送风/补风', '0,153,255'],
  ['回风兼排烟', '180,255,53']
]

/** "#ff9900" for "255,153,0", and back. */
export const colorRGBtoHex = (text: string): string =>
  `#${colourOf(text)
    .map(part => part.toString(16).padStart(2, '0'))
    .join('')}`
export const colorRgb = (hex: string): Colour => {
  const [, red = '0', green = '0', blue = '0'] = /^#?(..)(..)(..)$/.exec(hex) ?? []
  return [red, green, blue].map(part => Number.parseInt(part, 16) || 0) as unknown as Colour
}

export function useAdjustment({ commands, filter, models, selection, tree }: Scene) {
  /** Whether it is about the chosen elements, or about all that the tree leaves in sight. */
  const isSelectElement = ref(true)
  /** In per cent. */
  const Alpha = ref(0)
  const offset = reactive({ x: 0, y: 0, z: 0 })

  const keys = (): string => models.keysOf(isSelectElement.value ? selection.ids.value : tree.GetFilteredComponent())
  /** Marks would hide what changes. The choice stays. */
  function change(write: (keys: string) => void): void {
    const elements = keys()
    if (!elements) return
    write(elements)
    filter.reset()
  }

  return {
    isSelectElement,
    Alpha,
    offset,
    setColor: (hex: string): void =>
      change(elements => commands.SetElementPrimitiveColor(elements, ...colorRgb(hex), 1 - Alpha.value / 100)),
    setAlpha(percent: number): void {
      Alpha.value = percent
      change(elements => commands.SetElementPrimitiveAlpha(elements, 1 - percent / 100))
    },
    /** To so many millimetres from where the elements stood at first. */
    setOffset(axis: keyof typeof offset, text: string | number): void {
      const value = Number.parseFloat(String(text)) || 0
      const by = { x: 0, y: 0, z: 0, [axis]: value - offset[axis] }
      offset[axis] = value
      change(elements => commands.SetElementOffset(elements, by.x, by.y, by.z))
    },
    /** Everything as the model has it. */
    reset(): void {
      change(elements => {
        commands.ResetElementPrimitiveColor(elements)
        commands.SetElementOffset(elements, -offset.x, -offset.y, -offset.z)
      })
      Object.assign(offset, { x: 0, y: 0, z: 0 })
      Alpha.value = 0
    }
  }
}
