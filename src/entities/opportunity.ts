import { day, person, related, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { SummaryField } from './summary'

/** A business opportunity with a customer of the organisation. */
export const opportunity = defineEntity('OrzCustomerOpportunities', {
  /** The person who has reported the opportunity. Another user may have entered it. */
  CreatedUserInfo: person,
  CreatedTime: day,
  OrzCommissionedUnit: related('OrzCommissionedUnit_ID'),
  ConstructionProject: related('ConstructionProjectInfo_ID'),
  KeyPerson: text,
  OpportunityInfo: text,
  PRPlan: text
})
export type Opportunity = RecordOf<typeof opportunity.fields>

/** What the approvers of an opportunity read. */
export const opportunitySummary: SummaryField<Opportunity>[] = [
  ['客户名称', 'OrzCommissionedUnit'],
  ['填报人', 'CreatedUserInfo'],
  ['关键人', 'KeyPerson'],
  ['公关计划', 'PRPlan'],
  ['商机描述', 'OpportunityInfo']
]
