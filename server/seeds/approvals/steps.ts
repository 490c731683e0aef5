/** The steps of the demo's approval templates, from a single one to parallel branches. */
import type { Person } from '@/entities/user'
import { leaderIDs, stepTypes } from '@/entities/workflow'
import type { Step } from '../../workflow/model'
import { stableId } from '../make'
import { type Name, userByName } from '../people'

const persons = (...names: Name[]): Person[] => names.map(name => ({ UserID: userByName(name).ID, UserName: name }))

/** Placeholders for the applicant's superior and head of department. */
const superior: Person = { UserID: leaderIDs.superior, UserName: '直属领导' }
const head: Person = { UserID: leaderIDs.head, UserName: '分管领导' }

type Draft = Omit<Step, 'StepID' | 'StepType' | 'Next'> & { StepType?: number; Next?: string[] }

const approval = (StepName: string, members: (Name | Person)[], more: Partial<Draft> = {}): Draft => ({
  StepName,
  Memberes: members.flatMap(member => (typeof member === 'string' ? persons(member) : member)),
  ...more
})
/** The previous approver can choose other approvers for this step. */
const open = (...others: Name[]): Partial<Draft> => ({ IsReplaceUser: true, Alternativeuser: persons(...others) })
const copy = (...names: Name[]): Draft => ({ StepName: '抄送', StepType: stepTypes.copy, Memberes: persons(...names) })
/** Before deciding, the approver has to enter an amount on a separate page. */
const amount = (Name: string): Partial<Draft> => ({ TaskForm: { Name, OperateUrl: '/WorkSpace/ConsultingAudit/ApprovalComments' } })

const manager = approval('部门经理', ['李慧敏'], open('李慧敏', '何志强', '石明远'))
const director = approval('公司领导', ['何志强', '石明远'])

const ways = {
  short: [manager],
  usual: [manager, director, copy('冯雨晴', '王建国')],
  /** Several approvers decide in parallel. The last step starts when all have finished. */
  joint: [
    approval('部门经理', ['李慧敏'], { Next: ['技术审核', '安全审核'] }),
    approval('技术审核', ['石明远', '何志强'], { Next: ['公司领导'] }),
    approval('安全审核', ['孙晓燕', '李慧敏'], { Next: ['公司领导'] }),
    director,
    copy('冯雨晴')
  ],
  /** Large amounts also need the management's approval. */
  contract: [
    manager,
    approval('造价负责人', ['陈思远', '李慧敏'], { IsWhetherToStamp: true, CCUsers: persons('许静怡') }),
    approval('公司领导', ['何志强'], { Condition: 'ContractSignedMoney >= 10000000' }),
    copy('冯雨晴', '王建国', '李慧敏')
  ],
  payment: [
    approval('监理审核', ['李慧敏'], amount('监理审核')),
    approval('造价审核', ['陈思远', '李慧敏'], amount('造价审核')),
    approval('支付审定', ['何志强', '李慧敏'], { ...amount('支付审定'), IsWhetherToStamp: true }),
    copy('许静怡', '何志强')
  ],
  /** The manager chooses the next branch. */
  fork: [
    approval('部门经理', [superior], { Next: ['法务审核', '财务审核'], BranchType: 1 }),
    approval('法务审核', ['夏雨薇', '李慧敏'], { Next: ['总经理'] }),
    approval('财务审核', ['邓丽华'], { Next: ['总经理'], ...open('邓丽华', '曹志远') }),
    // The template demands a stamp, but the office has none.
    approval('总经理', ['何志强'], { IsWhetherToStamp: true })
  ],
  request: [approval('直属领导', [superior]), approval('分管领导', [head]), copy('夏雨薇')]
} satisfies Record<string, Draft[]>

export type Way = keyof typeof ways

/** Steps refer to each other by IDs within their template. */
export const stepsOf = (template: string, drafts: Way | Draft[]): Step[] =>
  (typeof drafts === 'string' ? ways[drafts] : drafts).map(({ Next, ...draft }: Draft) => ({
    StepType: stepTypes.approval,
    ...draft,
    StepID: stableId(template, draft.StepName),
    ...(Next && { Next: Next.map(name => stableId(template, name)) })
  }))

/** The department approves the request, and the recipient fills in the receipt of the goods. */
export const purchaseSteps = (delivery: string): Draft[] => [
  manager,
  approval('到货验收', ['何志强', '夏雨薇'], { SysCustomizeTable_ID: delivery })
]
