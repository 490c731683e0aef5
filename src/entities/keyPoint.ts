import { text } from './codecs'
import { defineEntity } from './entity'

/** A key point that the people on a project must observe. */
export const keyPoint = defineEntity('CostEditingProjectNews', { Content: text, Remark: text })
