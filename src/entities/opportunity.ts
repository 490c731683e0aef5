import { day, person, related, text } from './codecs'
import { entity } from './entity'

/** A chance of business with one of the organisation's customers. */
export const opportunity = entity('OrzCustomerOpportunities', {
  /** The person who reports it, not always the one who enters it. */
  CreatedUserInfo: person,
  CreatedTime: day,
  OrzCommissionedUnit: related('OrzCommissionedUnit_ID'),
  ConstructionProject: related('ConstructionProjectInfo_ID'),
  KeyPerson: text,
  OpportunityInfo: text,
  PRPlan: text
})
