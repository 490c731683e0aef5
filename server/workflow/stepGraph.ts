/** The steps of one approval: those of its template whose conditions match the record, and their order. */
import { type CustomColumn, stepTypes } from '@/entities/workflow'
import type { Fields } from '../area'
import { condition } from '../filter'
import { throwHttpError } from '../httpError'
import { type Instance, type Step, templates } from './model'
import { findRecord } from './records'

const money = /^¥?(-?[\d,]+(?:\.\d+)?)元?$/

function typed(value: string): string | number {
  const amount = money.exec(value)?.[1]
  return amount ? Number(amount.replaceAll(',', '')) : value
}

/** Returns the fields for the conditions of a template. In a custom form, amounts are formatted text. */
function factsOf({ SysCustomTableColumns: columns, ...fields }: Fields): Fields {
  return Array.isArray(columns)
    ? Object.fromEntries((columns as CustomColumn[]).map(({ HeaderName, ShowValue }) => [HeaderName, typed(ShowValue)]))
    : fields
}

export interface StepGraph {
  /** The applicant's step, to which an approval can be returned. */
  start: Step
  steps: Step[]
  find(id: string): Step | undefined
  after(step: Step): Step[]
  leads(from: Step, to: Step): boolean
}

export function createStepGraph({ ID, Steps, SysCustomizeTable_ID }: NonNullable<Instance['Template']>, record: Fields): StepGraph {
  const facts = factsOf(record)
  const start: Step = { StepID: ID, StepName: '发起人', StepType: stepTypes.start, Memberes: [], SysCustomizeTable_ID }
  const all = [start, ...Steps]
  const applies = ({ Condition }: Step) => !Condition || condition<Fields>(Condition)(facts)

  function after(step: Step): Step[] {
    const behind = all.findIndex(({ StepID }) => StepID === step.StepID) + 1
    const next = step.Next ? all.filter(({ StepID }) => step.Next?.includes(StepID)) : all.slice(behind, behind + 1)
    // Several skipped branches can lead to the same step.
    return [...new Set(next.flatMap(follower => (applies(follower) ? [follower] : after(follower))))]
  }
  const leads = (from: Step, to: Step): boolean => after(from).some(next => next.StepID === to.StepID || leads(next, to))

  return { start, steps: Steps.filter(applies), find: id => all.find(({ StepID }) => StepID === id), after, leads }
}

/** Returns the steps of an approval. They follow from the stored record, not from the summary that the app has sent. */
export function stepGraphOf({ Template, WorkFlowTemplate_ID, TableName, PrimaryKeyValue }: Instance): StepGraph {
  const template = Template ?? templates.find(WorkFlowTemplate_ID) ?? throwHttpError('该审批流程已不存在')
  return createStepGraph(template, findRecord(TableName, PrimaryKeyValue)?.record ?? {})
}
