/** The actions on an approval depend on where it was opened: in a project, in the project's list of approvals, or in the office. */
import type { Approval } from './approval'

export interface Abilities {
  isOffice?: boolean
  /** The label of the reject button, and the title of its dialog. */
  refusal: '驳回' | '不同意'
  question: string
  mayRevoke(approval: Approval): boolean
  /** Whether the user is asked for a reason when revoking. */
  reason?: boolean
  /** Whether the approval can go back to an earlier step. */
  returns?: boolean
  /** Whether a step that needs a stamp can be decided here. */
  stamps?: boolean
  /** Whether the amount that a step requires is entered in the app, or only in the web version. */
  amounts?: 'here' | 'web'
  /** The approver always selects one person for each next step, even if the template doesn't allow a choice. */
  single?: boolean
  /** Whether the page has a link to the record's project. */
  projects?: boolean
}

/** Returns why the user's task can't be decided on this page. */
export function refusalHere({ CanAudit, TaskForm, needsStamp }: Approval, { amounts, stamps }: Abilities): string | undefined {
  if (CanAudit && amounts === 'web' && TaskForm?.OperateUrl) return '当前为业务节点，请到网页端进行审批！'
  return CanAudit && !stamps && needsStamp ? '当前为用章节点，请到项目中进行审批！' : undefined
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
