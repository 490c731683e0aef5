import { text } from './codecs'
import { defineEntity } from './entity'

export const supplierTypes = ['材料设备供应商', '施工承包', '劳务分包', '设计', '勘察'] as const
export const supplierNatures = ['生产商', '代理商'] as const

/** A supplier of the organisation. */
export const supplier = defineEntity('OrzSupplier', {
  Name: text,
  SupplierType: text,
  SupplierNature: text,
  /** Province, city and district, separated by commas. The next three fields contain each of them. */
  Address: text,
  Province: text,
  City: text,
  Area: text,
  SupplyCategory: text,
  Remark: text
})
