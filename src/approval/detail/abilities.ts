/** The actions on an approval depend on where it was opened: in a project, in its list of flows, or in the office. */
import type { Approval } from './approval'

export interface Abilities {
  isOffice?: boolean
  /** The label of the refuse button, and its question. */
  refusal: '驳回' | '不同意'
  question: string
  mayRevoke(approval: Approval): boolean
  /** Whether revoking takes a reason. */
  reason?: boolean
  /** Whether the approval can go back to an earlier step. */
  returns?: boolean
  /** Whether a step that needs a stamp can be decided here. */
  stamps?: boolean
  /** Where an amount is entered that a step asks for first. */
  amounts?: 'here' | 'web'
  /** One person is named for each step that follows, whatever the way says. */
  single?: boolean
  /** Whether a way leads to the record's own project. */
  projects?: boolean
}

const canCancelOwn = ({ isOwn, CanCancel }: Approval): boolean => isOwn && CanCancel

export const project: Abilities = {
  refusal: '驳回',
  question: '确认要驳回?',
  mayRevoke: ({ CanCancel }) => CanCancel,
  reason: true,
  returns: true,
  stamps: true,
  amounts: 'here'
}
export const flow: Abilities = {
  refusal: '不同意',
  question: '是否确定不同意?',
  mayRevoke: canCancelOwn,
  stamps: true,
  amounts: 'here',
  single: true
}
export const office: Abilities = {
  isOffice: true,
  refusal: '不同意',
  question: '是否确定不同意?',
  mayRevoke: canCancelOwn,
  reason: true,
  returns: true,
  amounts: 'web',
  projects: true
}
