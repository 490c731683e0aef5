import { day, email, flag, labels, named, number, person, phone, related, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

export const customerCategories = ['委托单位', '建设单位', '施工单位', '设计单位', '监理单位', '审核单位', '编制单位'] as const
export const areaTypes = ['地产', '财政'] as const

/** A contact person at a unit. */
const contact = {
  Name: text,
  CellPhoneNumber: phone,
  PhoneNumber: phone,
  Email: email,
  DepartName: text,
  Duties: text,
  Address: text,
  Remark: text
}

/** A customer of the organisation, or an area that groups customers. */
export const customerUnit = defineEntity('OrzCommissionedUnit', {
  Name: text,
  Code: text,
  BusinessCategory: labels,
  Address: text,
  TaxNumber: text,
  PostalCode: text,
  Email: email,
  IsAvailable: flag,
  IsBlackList: flag,
  IsArea: flag,
  AreaType: text,
  Responsible: named('Responsible_ID'),
  /** The area or unit to which it belongs. */
  Parent: related('Parent_ID'),
  Rating: number,
  Remark: text,
  OrzCommissionedContacts: rows(contact, 'list'),
  Children: rows({ ID: text, Name: text, Code: text }, 'list')
})
export type CustomerUnit = RecordOf<typeof customerUnit.fields>

/** A visit to a customer. */
export const visitToCustomer = defineEntity('OrzCustomerVisitRecord', {
  CreatedUserInfo: person,
  VisitDate: day,
  VisitContent: text,
  OrzCommissionedUnit: related('OrzCommissionedUnit_ID'),
  Interviewee: person,
  followedContent: text,
  NextVisitDate: day
})
