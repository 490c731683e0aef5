/**
 * Pages that the projects of all business lines share. Each names its line:
 *
 *   export default lineHub('bid')        the home of a project: menu, stage, money, approval
 *   export default stageTimeline('bid')  its stages, one under the other
 *
 * `lines.ts` tells where each line keeps them, and `openStage` in common/menu.ts where their pages are.
 */
import { type Component, defineComponent, h } from 'vue'
import EmptyState from '@/components/parts/EmptyState.vue'
import NavBar from '@/components/parts/NavBar.vue'
import { NoProject } from '../pageContext'
import { useHere } from './here'
import LineHub from './LineHub.vue'
import { type LineName, lines } from './lines'
import StageTimeline from './StageTimeline.vue'

const page = (shape: typeof LineHub | typeof StageTimeline) => (name: LineName) =>
  defineComponent(() => {
    const line = lines[name]
    const here = useHere(line)
    return () => (here ? h(shape as Component, { line, here }) : [h(NavBar), h(EmptyState, { text: new NoProject().message })])
  })

export const lineHub = page(LineHub)
export const stageTimeline = page(StageTimeline)
