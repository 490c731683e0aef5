/**
 * Pages that the projects of all business lines share:
 *
 *   export default lineHub('bid')        the home page of a project: menu, stage, money, approval
 *   export default stageTimeline('bid')  a timeline of its stages
 *
 * `lines.ts` has the endpoints of each line, and `openStage` in common/menu.ts opens the page of a stage.
 */
import { type Component, defineComponent, h } from 'vue'
import { useHubContext } from './hubContext'
import LineHub from './LineHub.vue'
import { type LineName, lines } from './lines'
import StageTimeline from './StageTimeline.vue'

const page = (shape: typeof LineHub | typeof StageTimeline) => (name: LineName) =>
  defineComponent(() => {
    const line = lines[name]
    const context = useHubContext(line)
    return () => h(shape as Component, { line, context })
  })

export const lineHub = page(LineHub)
export const stageTimeline = page(StageTimeline)
