/** Prices of materials. Each enquiry is added to its material, or creates a new one. */
import { materialPrice } from '@/entities/materialPrice'
import { toNumber } from '@/entities/numbers'
import { area, type RequestContext, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { organisations } from '../../people'
import { type Row, table } from '../../rows'
import { newRecord } from '../../saving'

interface Entered extends Row {
  CreatedTime?: string
  CreatedUserInfo?: string
}

interface Material extends Entered {
  Name: string
  SizeModel: string
  Unit: string
  AfterTaxPrice: number | null
  PreTaxPrices: number | null
  MaterialCode?: string
  ClassCode?: string
  PriceSource?: string
  /** Newest first. */
  RFQRecord: Entered[]
}

const materials = table<Material>('OrzMaterialPrice')

const requireText = (value: unknown, label: string): string => String(value ?? '').trim() || throwHttpError(`${label}没有填写`)

/** Clients send amounts as typed text. */
function readAmount(typed: unknown, label: string): number | null {
  if ((typed ?? '') === '') return null
  const amount = toNumber(typed) ?? -1
  return amount < 0 ? throwHttpError(`${label}填写有误`) : amount
}

function enquire(call: RequestContext): Material {
  const { scope, body } = call
  if (!organisations.find(scope)) throwHttpError('请先选择组织')
  const { Unit = '', Brand, Factory, ContactUnit, Contact, ContactMobile, ValidTime, Remark, AnnexFile = '[]' } = body

  const material = { Name: requireText(body.Name, '材料名称'), SizeModel: requireText(body.SizeModel, '材料规格'), Unit: String(Unit) }
  const prices = { AfterTaxPrice: readAmount(body.AfterTaxPrice, '含税单价'), PreTaxPrices: readAmount(body.PreTaxPrices, '不含税单价') }
  const answer = {
    ...newRecord(call),
    ...{ Brand, Factory, ContactUnit, Contact, ContactMobile, ValidTime, Remark, AnnexFile },
    ...prices,
    VATRate: readAmount(body.VATRate, '增值税率'),
    InformationPrice: readAmount(body.InformationPrice, '信息价') ?? throwHttpError('信息价没有填写')
  }

  const chosen = materials.find(String(body.ID), scope)
  // Another size or unit makes it another material, which may be listed already.
  const isSame = ({ SizeModel, Unit }: Material) => SizeModel === material.SizeModel && Unit === material.Unit
  const existing = chosen && isSame(chosen) ? chosen : materials.all(scope).find(one => one.Name === material.Name && isSame(one))
  if (!existing) {
    const { MaterialCode, ClassCode, PriceSource } = chosen ? {} : (body as Partial<Material>)
    return materials.insert(scope, {
      ...newRecord(call),
      ...material,
      ...prices,
      MaterialCode,
      ClassCode,
      PriceSource,
      RFQRecord: [answer]
    })
  }
  return materials.update(existing.ID, {
    // Prices that this enquiry doesn't contain are kept.
    AfterTaxPrice: prices.AfterTaxPrice ?? existing.AfterTaxPrice,
    PreTaxPrices: prices.PreTaxPrices ?? existing.PreTaxPrices,
    RFQRecord: [answer, ...existing.RFQRecord]
  })
}

export default [
  area(materials, {
    fields: materialPrice.fields,
    // A material is as new as its price, so that the list begins with the latest enquiry.
    computed: {
      CreatedTime: ({ CreatedTime, RFQRecord: [newest] }) => newest?.CreatedTime ?? CreatedTime,
      CreatedUserInfo: ({ CreatedUserInfo, RFQRecord: [newest] }) => newest?.CreatedUserInfo ?? CreatedUserInfo
    },
    // Clients send a renamed material with its old list of enquiries.
    beforeSave: ({ Name }, _, old) => ({ Name: requireText(Name, '材料名称'), RFQRecord: old?.RFQRecord ?? [] })
  }),
  service('OrzRFQRecord', {
    'GET GetMaterialsByName': ({ scope }) => materials.all(scope).map(({ RFQRecord, ...existing }) => existing),
    POST: enquire
  })
]
