import { day, person, related, text } from './codecs'
import { defineEntity } from './entity'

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
