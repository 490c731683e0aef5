import dayjs from 'dayjs'
import { type Codec, day, flag, number, optional, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { parseRecord } from './json'
import type { Look } from './states'
import { task } from './task'

/** The ID of the parent item. The server sends and expects an object. */
const above: Codec<string> = {
  read: raw => (typeof raw === 'string' ? raw : text.read(parseRecord(raw)?.ID)),
  write: ID => (ID ? { ID } : null),
  show: text.show
}

const item = {
  Parent: above,
  Name: text,
  PlanBeginDate: day,
  PlanEndDate: day,
  ActualStartDate: day,
  ActualEndDate: day,
  PlanDays: number,
  ActualDays: number,
  IsMilestone: flag,
  Remark: text
}

/** The form shows the responsible person in a field of its own, which isn't stored. */
const onlyInForm: Codec<string> = { read: () => '', write: () => undefined, show: () => '' }

/** A work item of a plan item, with its reminders. */
const work = { ...task.fields, Name: onlyInForm, PlanDays: number, ActDay: number, Records: rows({ ID: text }, 'list') }

export const plan = defineEntity('ProjectPlan', { ...item, ProjectOthers: rows(work, 'list') })
export type Plan = RecordOf<typeof plan.fields>
export type Work = Plan['ProjectOthers'][number]

/** An item in one of a project's several outlines. */
export const newPlan = defineEntity('ProjectNewPlan', { ...item, ProjectNewPlanClass_ID: optional })

/** An item of either kind. */
export type PlanItem = RecordOf<typeof item> & Partial<Pick<Plan, 'ProjectOthers'>>

/** Compares the actual end with the planned one, in whole days. Returns `undefined` if one of them is missing. */
export function paceOf(planned: string, actual: string): { text: string; look: Look } | undefined {
  if (!planned || !actual) return undefined
  const early = dayjs(planned.slice(0, 10)).diff(actual.slice(0, 10), 'day')
  if (early > 0) return { text: `提前${early}天`, look: 's3' }
  return early ? { text: `延后${-early}天`, look: 's4' } : { text: '按时完成', look: 's0' }
}

/** Returns the error message if a period ends before it starts. */
export const misdated = (kind: '计划' | '实际', from?: unknown, to?: unknown): string | undefined =>
  from && to && String(from) > String(to) ? `${kind}起始时间大于${kind}结束时间` : undefined
