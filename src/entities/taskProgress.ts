/** How far the compilation of a cost project is, by profession. */
import type { Person } from './user'

/** A step of a task. */
export interface TaskStep {
  ID: string
  TaskID: string
  Name: string
  /** Absent until the step was done once. */
  CompleteDate?: string | null
  IsComplete?: boolean
}
export interface CompilationTask {
  ID: string
  Name: string
  /** The people who compile it; the first is responsible. */
  CostProjectWorkTaskMember?: Partial<Person>[] | null
  EstimatedArea?: number | null
  EstimatedCost?: number | null
  ProgressParam?: TaskStep[] | null
}
export interface TaskGroup {
  Professional: string
  Task?: CompilationTask[] | null
}
