/*
 * Holds the display fields that the material page and the page of a single enquiry share.
 * `answerRows` reads through a function given by the caller, and `answer` applies it to a record
 * that is itself an enquiry.
 */
import { day, fixed, person, phone, price } from '@/entities/codecs'
import type { Enquiry, MaterialPrice } from '@/entities/materialPrice'
import type { Block, DisplayField, UntypedRecord } from '@/shapes/blocks/blocks'

/**
 * Checked against MaterialPrice, but also used for enquiries, so both need these two field names.
 */
export const prices = [
  ['含税单价(元)', 'AfterTaxPrice', price],
  ['不含税单价(元)', 'PreTaxPrices', price]
] satisfies DisplayField<MaterialPrice>[]

export const entryRows = [
  ['来源项目', () => ''],
  ['录入人员', 'CreatedUserInfo', person],
  ['录入时间', 'CreatedTime', day]
] satisfies DisplayField<MaterialPrice>[]

/** The answer to an enquiry. `enquiryOf` finds it in the record. */
export const answerRows = <R>(enquiryOf: (record: R) => Enquiry | undefined): DisplayField<R>[] => [
  ['增值税率(%)', record => enquiryOf(record)?.VATRate, fixed()],
  ['信息价(元)', record => enquiryOf(record)?.InformationPrice, price],
  ['品牌', record => enquiryOf(record)?.Brand],
  ['厂家', record => enquiryOf(record)?.Factory],
  ['询价联系单位', record => enquiryOf(record)?.ContactUnit],
  ['联系人', record => enquiryOf(record)?.Contact],
  ['联系电话', record => enquiryOf(record)?.ContactMobile, phone],
  ['有效时间', record => enquiryOf(record)?.ValidTime, day],
  ['备注', record => enquiryOf(record)?.Remark]
]

/**
 * The identity function makes the rows read straight from the record, unlike in materials.ts,
 * where `last` picks the enquiry first.
 */
export const answer: Block<UntypedRecord> = { rows: [...answerRows<Enquiry>(one => one), ...entryRows], files: 'AnnexFile' }
