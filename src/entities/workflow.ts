import type { Person } from './user'

/** A way that an approval can take. */
export interface WorkflowTemplate {
  TemplateID: string
  TemplateName: string
}

export interface WorkflowStep {
  StepID: string
  StepName: string
  /** Whether whoever starts the approval may choose its approvers, and among whom: a list or its JSON text. */
  IsReplaceUser?: boolean
  Alternativeuser?: Person[] | string
  /** The approvers of the template. */
  Memberes?: Person[]
}
