import type { Person } from '@/entities/user'
import type { WorkflowStep, WorkflowTemplate } from '@/entities/workflow'
import type { FormField } from '@/forms/formList/fields'
import { candidatesOf } from '../detail/approvers'
import type { Kind } from './kinds'

export interface Entered {
  Title: string
  /** The name of the template. The form emits the ID of the selected entry only for a field with this code. */
  BidMethod: string
  /** The ID of the template, because two templates can have the same name. */
  TemplateID: string
  CreatedUserInfo: Person[] | string
  Remark: string
}
type Field = FormField<keyof Entered>

const names = (people: readonly Person[] = []) => people.map(({ UserName }) => UserName).join('、')

/** Returns the field for the first approvers: always one person for a tender, otherwise only if the template allows a choice. */
function approvers(kind: Kind, step: WorkflowStep | undefined): Field[] {
  const isTender = kind === 'tender'
  if (!isTender && !step?.IsReplaceUser) return []
  return [
    {
      code: 'CreatedUserInfo',
      label: `${step?.StepName ?? ''}审批人`,
      el: 'OrzMemberList',
      type: isTender ? 'radio' : 'checkbox',
      apiType: kind === 'office' || kind === 'cost' ? 'OrzSysUser' : 'ProSysUser',
      Alternativeuser: step && candidatesOf(step),
      title: '选择人员',
      placeholder: (step?.Memberes?.[0]?.UserName && names(step.Memberes)) || '所有人员',
      required: false
    }
  ]
}

export const fieldsOf = (kind: Kind, templates: readonly WorkflowTemplate[], first: WorkflowStep | undefined): Field[] => [
  { code: 'Title', label: '审批标题', required: kind === 'tender' },
  {
    code: 'BidMethod',
    label: '审批流程',
    el: 'select',
    isObj: true,
    list: templates.map(({ TemplateID, TemplateName }) => ({ value: TemplateID, label: TemplateName })),
    // A restored draft can name a template that was disabled since.
    refuse: values => (templates.some(({ TemplateID }) => TemplateID === values.TemplateID) ? undefined : '请重新选择审批流程')
  },
  ...approvers(kind, first),
  { code: 'Remark', label: '备注', required: false }
]
