import { type ComponentPublicInstance, getCurrentInstance, type SetupContext, type VNode } from 'vue'

type Props = Record<string, unknown>
type Render = () => VNode
interface Setup {
  setup(props: Props, context: SetupContext): Render
}

/**
 * Extends a component of the library everywhere, also within other components of the library. `extend` runs in the component's setup, and
 * may return another render function.
 */
export function extendSetup(
  component: object,
  extend: (render: Render, props: Props, context: SetupContext, instance: ComponentPublicInstance) => Render | undefined
): void {
  const extended = component as Setup
  const { setup } = extended
  extended.setup = (props, context) => {
    const render = setup(props, context)
    return extend(render, props, context, getCurrentInstance()?.proxy as ComponentPublicInstance) ?? render
  }
}
