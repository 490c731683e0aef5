/*
 * Shows a single enquiry of a material. The query names the material by Item_ID and the enquiry by
 * its index in RFQRecord.
 */
import { getOrzMaterialPrice } from '@/api/OrzContractIndex'
import { materialPrice } from '@/entities/materialPrice'
import { loadRecord } from '@/shapes/sheet/record'
import { defineSheet } from '@/shapes/sheet/sheet'
import { guid, where } from '@/utils/where'
import { answer, prices } from './parts/answer'

/**
 * The key has to equal the one that parts/materials.ts hands the material over with.
 */
const load = loadRecord('EnquiryManage', ({ organisation: OrzID, query }) =>
  getOrzMaterialPrice({ OrzID, where: where`ID=${guid(query.Item_ID)}` })
)

export default defineSheet({
  title: '详情',
  async load(at) {
    const { Name, SizeModel, Unit, RFQRecord } = materialPrice.read(await load(at))
    // The index arrives as text. One outside the list gives undefined, which `load` then returns.
    const enquiry = RFQRecord[Number(at.query.index)]
    // The material's fields come last, so they win over fields of the same name in the enquiry.
    return enquiry && { ...enquiry, Name, SizeModel, Unit }
  },
  blocks: [
    {
      subject: 'Name',
      figures: prices,
      rows: [
        ['材料规格', 'SizeModel'],
        ['单位', 'Unit']
      ]
    },
    answer
  ]
})
