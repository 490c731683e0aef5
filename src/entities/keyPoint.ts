import { text } from './codecs'
import { entity } from './entity'

/** What whoever works on a project has to mind. */
export const keyPoint = entity('CostEditingProjectNews', { Content: text, Remark: text })
