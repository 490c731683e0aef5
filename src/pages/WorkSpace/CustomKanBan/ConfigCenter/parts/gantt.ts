/** Planned and actual periods of tasks, as bars over days. */
import dayjs from 'dayjs'
import type { ProcessTask } from '@/api/ConfigCenter'
import { flattenTree, treeClassList } from '@/common/trees'

export const kinds = { plan: '计划时间', fact: '实际时间', late: '延期时间' }
export interface Period {
  kind: keyof typeof kinds
  /** The dates that a tap on the bar shows. */
  from: string
  to: string
  /** The first and the last day of the bar. */
  start: string
  end: string
}

const day = (time?: string | null): string => time?.slice(0, 10) ?? ''
const next = (date: string): string => dayjs(date).add(1, 'day').format('YYYY-MM-DD')
const bar = (kind: Period['kind'], from: string, to: string, start = from): Period => ({ kind, from, to, start, end: to })

/** Returns the bars of the planned and the actual period, and of the delay. A running task only has its plan. */
export function periods({ PlanStart, PlanEnd, ActualStart, ActualEnd }: ProcessTask): Period[] {
  const [begun, due, started, done] = [PlanStart, PlanEnd, ActualStart, ActualEnd].map(day) as [string, string, string, string]
  const planned = begun && due ? [bar('plan', begun, due)] : []
  if (!started || !done) return planned
  if (!due || done <= due) return [...planned, bar('fact', started, done)]
  if (started >= due) return [...planned, bar('late', started, done, started < done ? next(started) : done)]
  return [...planned, bar('fact', started, due), bar('late', due, done, next(due))]
}

/** Returns the tasks from top to bottom, each followed by its subtasks. Tasks whose parent is missing are omitted. */
export function outline(tasks: readonly ProcessTask[]): ProcessTask[] {
  const roots = treeClassList(tasks, 'ID', 'Parent', 0)
  return flattenTree(roots.filter(({ Parent }) => !Parent))
}
