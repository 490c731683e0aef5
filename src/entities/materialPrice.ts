import { dateTime, day, files, fixed, named, person, phone, price, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** The response to a price enquiry. */
const answered = {
  AfterTaxPrice: price,
  PreTaxPrices: price,
  VATRate: fixed(),
  InformationPrice: price,
  Brand: text,
  Factory: text,
  ContactUnit: text,
  Contact: text,
  ContactMobile: phone,
  /** Until when the price holds. */
  ValidTime: day,
  Remark: text,
  AnnexFile: files
}

/** The price of a material, with its enquiries, the newest first. */
export const materialPrice = defineEntity('OrzMaterialPrice', {
  Name: text,
  SizeModel: text,
  Unit: text,
  AfterTaxPrice: price,
  PreTaxPrices: price,
  RFQRecord: rows({ ID: text, ...answered, CreatedUserInfo: person, CreatedTime: dateTime }, 'list')
})
export type MaterialPrice = RecordOf<(typeof materialPrice)['fields']>
export type Enquiry = MaterialPrice['RFQRecord'][number]

/** An enquiry as it is sent. `Name` and `ID` are those of its material; the server creates the ID of a new material. */
export const enquiry = defineEntity('OrzMaterialPrice', { Name: named('ID'), SizeModel: text, Unit: text, ...answered })
