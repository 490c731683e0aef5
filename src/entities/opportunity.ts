import { day, person, related, text } from './codecs'
import { defineEntity } from './entity'

/** A chance of business with one of the organisation's customers. */
export const opportunity = defineEntity('OrzCustomerOpportunities', {
  /** The person who reports it, not always the one who enters it. */
  CreatedUserInfo: person,
  CreatedTime: day,
  OrzCommissionedUnit: related('OrzCommissionedUnit_ID'),
  ConstructionProject: related('ConstructionProjectInfo_ID'),
  KeyPerson: text,
  OpportunityInfo: text,
  PRPlan: text
})
