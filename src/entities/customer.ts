import { day, person, related, rows, text } from './codecs'
import { entity } from './entity'

const own = { ID: text, Name: text, Code: text }

/** A unit that the organisation works for, or a region of such units. */
export const customerUnit = entity('OrzCommissionedUnit', { ...own, Children: rows(own, 'list') })

/** A visit to one of them. */
export const visitToCustomer = entity('OrzCustomerVisitRecord', {
  CreatedUserInfo: person,
  VisitDate: day,
  VisitContent: text,
  OrzCommissionedUnit: related('OrzCommissionedUnit_ID'),
  Interviewee: person,
  followedContent: text,
  NextVisitDate: day
})
