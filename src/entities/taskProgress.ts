/** The progress of a cost project's compilation tasks, grouped by profession. */
import type { Person } from './user'

/** A step of a task. */
export interface TaskStep {
  ID: string
  TaskID: string
  Name: string
  /** Missing until the step was completed for the first time. */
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
