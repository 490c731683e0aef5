import { at, idOf } from '../make'
import { officeToken } from '../office/menu'
import { companyID, type Name, people } from '../people'
import { tokenOf } from '../projectMenu'
import { store } from '../store'
import { officeKinds, projectKinds } from './kinds'

export interface Step {
  StepID: string
  StepName: string
  /** 1 is an approval, 4 tells others of it. */
  StepType: number
  members: Name[]
  IsWhetherToStamp?: boolean
}

const step = (template: string, StepName: string, members: Name[], more: Partial<Step> = {}): Step => ({
  StepID: idOf(template, StepName),
  StepName,
  StepType: 1,
  members,
  ...more
})

/** The steps of an approval by its template: first the department, then the management; contracts and payments are stamped. */
export const stepsOf = (template: string): Step[] => [
  step(template, '部门经理', ['李慧敏']),
  /合同|支付/.test(template)
    ? step(template, '造价负责人', ['陈思远', '李慧敏'], { IsWhetherToStamp: true })
    : step(template, '公司领导', ['何志强', '石明远']),
  step(template, '抄送', ['冯雨晴', '王建国'], { StepType: 4 })
]

export const templateID = (name: string): string => idOf('workflow template', name)

/** Ways that requests of the staff take; they belong to no menu entry. */
const requests: [name: string, group: string, form: string][] = [
  ['请假申请', '考勤', '请假'],
  ['外出申请', '考勤', '外出'],
  ['出差申请', '考勤', '出差'],
  ['加班申请', '考勤', '加班'],
  ['补卡申请', '考勤', '补卡']
]

export function workflowTemplates(): void {
  const template = (name: string, turn: number, fields: object) => {
    const TemplateID = templateID(name)
    return {
      by: '石明远' as const,
      at: at(280 - turn, '09:00'),
      ID: TemplateID,
      TemplateID,
      TemplateName: `${name}审批`,
      TemplateType: '',
      Enabled: true,
      Sort: turn,
      WorkFlowType: 0,
      Steps: stepsOf(name).map(({ members, ...rest }) => ({
        ...rest,
        IsReplaceUser: rest.StepType === 1,
        Alternativeuser: JSON.parse(people(...members, '何志强')),
        Memberes: JSON.parse(people(...members))
      })),
      ...fields
    }
  }
  const ofProjects = projectKinds.map(({ menu }) => ({ menu, NavToken: tokenOf(menu) }))
  const ofOffice = officeKinds.map(({ menu }) => ({ menu, NavToken: officeToken(menu) }))
  // Several menu entries lead to records of the same kind.
  const others = ['合同变更', '补充协议', '变更登记', '协议登记', '合同查询', '招标台账', '通知公告', '施工计划', '成果文件']
  const bound = [...ofProjects, ...ofOffice, ...others.map(menu => ({ menu, NavToken: tokenOf(menu) }))]
  store('SystemWorkFlowTemplate', companyID, [
    ...bound.map(({ menu, NavToken }, turn) => template(menu, turn, { NavToken })),
    ...requests.map(([name, TemplateType, FormUrl], turn) =>
      template(name, bound.length + turn, { NavToken: null, TemplateName: name, TemplateType, FormUrl, WorkFlowType: 2 })
    )
  ])
}
