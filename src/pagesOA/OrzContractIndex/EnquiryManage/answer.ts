/*
 * Describes how prices, the answer to an enquiry and its entry details are displayed. `answered`
 * takes a function that finds the enquiry, so the same rows fit a material as well as an enquiry.
 */
import { day, fixed, person, price } from '@/entities/codecs'
import type { Enquiry, MaterialPrice } from '@/entities/materialPrice'
import type { AnyOne, Block, Fact } from '@/shapes/blocks/blocks'

/**
 * `satisfies` checks the field names against MaterialPrice but keeps the narrower type of the
 * list.
 */
export const prices = [
  ['含税单价(元)', 'AfterTaxPrice', price],
  ['不含税单价(元)', 'PreTaxPrices', price]
] satisfies Fact<MaterialPrice>[]

export const entered = [
  ['来源项目', () => ''],
  ['录入人员', 'CreatedUserInfo', person],
  ['录入时间', 'CreatedTime', day]
] satisfies Fact<MaterialPrice>[]

/** What was answered to an enquiry, wherever a record holds it. */
export const answered = <R>(of: (record: R) => Enquiry | undefined): Fact<R>[] => [
  ['增值税率(%)', record => of(record)?.VATRate, fixed()],
  ['信息价(元)', record => of(record)?.InformationPrice, price],
  ['品牌', record => of(record)?.Brand],
  ['厂家', record => of(record)?.Factory],
  ['询价联系单位', record => of(record)?.ContactUnit],
  ['联系人', record => of(record)?.Contact],
  ['联系电话', record => of(record)?.ContactMobile],
  ['有效时间', record => of(record)?.ValidTime, day],
  ['备注', record => of(record)?.Remark]
]

/**
 * Here the record is the enquiry itself, so it is passed through as it is.
 */
export const answer: Block<AnyOne> = { rows: [...answered<Enquiry>(one => one), ...entered], files: 'AnnexFile' }
