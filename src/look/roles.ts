/** Corrects roles and names in the markup of the component library, so that screen readers understand it. */
import { Icon, type PickerOption, Rate, Search, Tab, Image as VanImage } from 'vant'
import PickerColumn from 'vant/es/picker/PickerColumn'
import { type InjectionKey, inject, type VNode } from 'vue'
import { extendSetup } from './extendSetup'

/** Screen readers would read the character of the icon font. */
extendSetup(Icon, (render, _, { attrs }) => () => {
  const icon = render()
  if (!attrs.role) Object.assign(icon.props as object, { 'aria-hidden': true })
  return icon
})

/** A tab without content refers to a panel that doesn't exist. */
extendSetup(Tab, (_, __, { slots }, instance) => {
  if (slots.default) return
  const tab = instance as unknown as { renderTitle(tap: unknown): VNode }
  const { renderTitle } = tab
  tab.renderTitle = tap => {
    const title = renderTitle(tap)
    if (title.props) title.props.controls = undefined
    return title
  }
  return undefined
})

/** The slot for the search button has the role of a button itself. */
extendSetup(Search, (render, _, { slots }) => () => {
  const root = render()
  const action = (root.children as (VNode | undefined)[]).at(-1)
  if (slots.action && action?.props) Object.assign(action.props, { role: undefined, tabindex: undefined })
  return root
})

/** Provides the names of the pictures that the library renders by itself, such as those of a preview, by their URLs. */
export const pictureNameKey: InjectionKey<(src: string) => string | undefined> = Symbol('name of a picture')
Object.assign(VanImage.props, {
  alt: { type: String, default: ({ src = '' }: { src?: string }) => inject(pictureNameKey, undefined)?.(src) ?? '' }
})

/** The stars have no names, and all up to the selected one are checked. Stars that can't be changed are a picture. */
extendSetup(Rate, (render, props) => () => {
  const rate = render()
  const [stars] = rate.children as unknown as [VNode[]]
  Object.assign(rate.props as object, { tabindex: undefined }, props.readonly && { role: 'img', 'aria-readonly': undefined })
  for (const [i, star] of stars.entries()) {
    const isSelected = i + 1 === props.modelValue
    const option = props.readonly
      ? { role: undefined, tabindex: undefined, 'aria-setsize': undefined, 'aria-posinset': undefined, 'aria-checked': undefined }
      : { 'aria-label': `${i + 1}星`, 'aria-checked': isSelected }
    Object.assign(star.props as object, option)
  }
  return rate
})

/**
 * Each option of a picker column is a button, nearly 200 for the years, and nothing marks the selected one. As a spin button, the column
 * has a single value. The arrow keys change it, see keyboard.ts.
 */
extendSetup(PickerColumn, (render, props) => () => {
  const { options, fields, value } = props as { options: PickerOption[]; fields: { text: string; value: string }; value: unknown }
  const index = options.findIndex(option => option[fields.value] === value)
  const text = String(options[index]?.[fields.text] ?? '')
  const column = render()
  const [list] = column.children as [VNode]
  const [items] = list.children as unknown as [VNode[]]
  for (const { props } of items) Object.assign(props as object, { role: undefined, tabindex: undefined })
  Object.assign(list.props as object, { 'aria-hidden': true })
  Object.assign(column.props as object, {
    role: 'spinbutton',
    tabindex: 0,
    // By default, the label is the unit: "年" for "2027年".
    'aria-label': options[index]?.unit ?? /^\d+(\D)$/.exec(text)?.[1] ?? '选择',
    'aria-valuemin': 1,
    'aria-valuemax': options.length,
    'aria-valuenow': index + 1,
    'aria-valuetext': text
  })
  return column
})
