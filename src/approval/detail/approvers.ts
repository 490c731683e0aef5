/** The form fields for the next approvers, if the user may choose them, and for the CC recipients. */
import { parseList } from '@/entities/json'
import type { Person } from '@/entities/user'
import { isLeader, type WorkflowStep } from '@/entities/workflow'
import type { FormField, FormValues } from '@/forms/formList/fields'
import type { MemberSettings } from '@/forms/pickers/members'

/** The types of steps that have approvers. */
const deciding = [1, 2]

/** The steps whose approvers the user may choose. */
export const openSteps = (steps: readonly WorkflowStep[], single?: boolean): WorkflowStep[] =>
  steps.filter(({ StepType = 0, IsReplaceUser }) => deciding.includes(StepType) && (single || IsReplaceUser))

/** Returns the people who can be selected for a step. An empty list means everybody. */
export const candidatesOf = ({ IsReplaceUser, Alternativeuser, Memberes }: WorkflowStep): readonly Person[] =>
  parseList(IsReplaceUser ? Alternativeuser : Memberes)

const people = { el: 'OrzMemberList', type: 'checkbox', title: '选择人员', placeholder: '请选择', required: false } as const

/** The project or organisation whose members are listed. In the office, the applicant's leaders come first. */
export type Source = Pick<MemberSettings, 'apiType' | 'Organization_ID' | 'ProjectType' | 'ApplyUserID'> & { ProjectID: string }

export function peopleFields(steps: readonly WorkflowStep[], source: Source, single?: boolean): FormField[] {
  const { ProjectType, ApplyUserID, ...place } = source
  const approvers = steps.map(step => ({
    ...people,
    ...source,
    code: step.StepID,
    label: `${step.StepName}审批人`,
    Alternativeuser: candidatesOf(step),
    ...(single
      ? { type: 'radio' as const, title: '部门主管' }
      : { placeholder: step.Memberes?.map(({ UserName }) => UserName).join('、') || people.placeholder })
  }))
  return [...approvers.toReversed(), { ...people, ...place, code: 'CcPerson', label: '抄送人' }]
}

export const idsOf = (picked: unknown): string[] => parseList<Person>(picked).map(({ UserID }) => UserID)

/** Returns the selected approvers by step, in the format of the server. */
export const executors = (steps: readonly WorkflowStep[], picked: FormValues, single?: boolean) =>
  steps.flatMap(({ StepID }) => {
    const ids = idsOf(picked[StepID])
    if (single) return ids.length ? { StepID, Executor: ids[0] } : []
    return { StepID, Executor: ids.length ? ids : null }
  })

/** Whether a leader was selected together with other people, which isn't allowed. */
export const isMixed = (steps: readonly WorkflowStep[], picked: FormValues): boolean =>
  steps.some(({ StepID }) => {
    const ids = idsOf(picked[StepID])
    return ids.length > 1 && ids.some(isLeader)
  })
