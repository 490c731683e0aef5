import { text } from './codecs'
import { defineEntity } from './entity'

/** A key point that people on a project have to mind. */
export const keyPoint = defineEntity('CostEditingProjectNews', { Content: text, Remark: text })
