/** Corrects roles and names in the markup of the component library, so that screen readers understand it. */
import { Icon, type PickerOption, Search, Tab } from 'vant'
import PickerColumn from 'vant/es/picker/PickerColumn'
import type { VNode } from 'vue'
import { extendSetup } from './extendSetup'

/** Screen readers would read the letter of the icon font. */
extendSetup(Icon, (render, _, { attrs }) => () => {
  const icon = render()
  if (!attrs.role) Object.assign(icon.props as object, { 'aria-hidden': true })
  return icon
})

/** A tab without content of its own names a panel that doesn't exist. */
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

/** The place for the search button claims to be a button itself. */
extendSetup(Search, (render, _, { slots }) => () => {
  const root = render()
  const action = (root.children as (VNode | undefined)[]).at(-1)
  if (slots.action && action?.props) Object.assign(action.props, { role: undefined, tabindex: undefined })
  return root
})

/**
 * In a wheel, each option is a button, nearly two hundred for the years, and nothing says which is selected. As a spin button, the wheel
 * has one value, which the arrow keys change, see keyboard.ts.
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
    // "2027年" is the value of "年".
    'aria-label': /^\d+(\D)$/.exec(text)?.[1] ?? '选择',
    'aria-valuemin': 1,
    'aria-valuemax': options.length,
    'aria-valuenow': index + 1,
    'aria-valuetext': text
  })
  return column
})
