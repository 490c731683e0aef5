/** The way of one approval: the steps of its template that concern its record, and what follows what. */
import { changeJson } from '@/entities/json'
import { stepTypes } from '@/entities/workflow'
import type { Fields } from '../area'
import { condition } from '../filter'
import { refuse } from '../refusal'
import type { Step, Template } from './model'

const money = /^¥?(-?[\d,]+(?:\.\d+)?)元?$/

/** What the record's page says of it. Amounts stand there as people read them. */
export function summaryOf(JsonData: string): Fields {
  try {
    const fields = changeJson<Fields>(JsonData) ?? {}
    return Object.fromEntries(
      Object.entries(fields).map(([caption, value]) => {
        const amount = typeof value === 'string' && money.exec(value)?.[1]
        return [caption, amount ? Number(amount.replaceAll(',', '')) : value]
      })
    )
  } catch {
    return refuse('审批内容格式有误')
  }
}

export interface Way {
  /** The applicant's own; an approval may come back to it. */
  start: Step
  steps: Step[]
  find(id: string): Step | undefined
  after(step: Step): Step[]
  leads(from: Step, to: Step): boolean
}

export function wayOf({ ID, Steps, SysCustomizeTable_ID }: Template, JsonData: string): Way {
  const summary = summaryOf(JsonData)
  const start: Step = { StepID: ID, StepName: '发起人', StepType: stepTypes.start, Memberes: [], SysCustomizeTable_ID }
  const all = [start, ...Steps]
  const applies = ({ Condition }: Step) => !Condition || condition<Fields>(Condition)(summary)

  function after(step: Step): Step[] {
    const behind = all.findIndex(({ StepID }) => StepID === step.StepID) + 1
    const next = step.Next ? all.filter(({ StepID }) => step.Next?.includes(StepID)) : all.slice(behind, behind + 1)
    return next.flatMap(follower => (applies(follower) ? [follower] : after(follower)))
  }
  const leads = (from: Step, to: Step): boolean => after(from).some(next => next.StepID === to.StepID || leads(next, to))

  return { start, steps: Steps.filter(applies), find: id => all.find(({ StepID }) => StepID === id), after, leads }
}
