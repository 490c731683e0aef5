import { text } from './codecs'
import { entity } from './entity'

/** A key point that people on a project have to mind. */
export const keyPoint = entity('CostEditingProjectNews', { Content: text, Remark: text })
