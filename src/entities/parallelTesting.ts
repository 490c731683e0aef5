import { day, people, text } from './codecs'
import { defineEntity } from './entity'

/** A check that a supervisor makes beside the contractor's own. */
export const parallelTesting = defineEntity('ProjectParallelTesting', {
  Name: text,
  CheckArea: text,
  CheckTime: day,
  Inspector: people,
  CheckBasis: text,
  CheckRecord: text,
  CheckConclusions: text,
  WhetherItMeets: text,
  Ohter: text
})
