/*
 * Defines the form for adding an enquiry about a material's price. The catalogue of known
 * materials is loaded with the form and used twice: `follow` fills in fields when a name is
 * chosen, and `complete` adds the codes when the form is sent.
 */
import { crud } from '@/api/crud'
import { addOrzRFQRecord, getOrzMaterialPrice, getOrzRFQRecord } from '@/api/OrzContractIndex'
import { enquiry } from '@/entities/materialPrice'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, date, line, phone, pickOne, quantity } from '@/shapes/area/fields'

export const enquiries = defineRecordArea(enquiry, {
  name: '',
  api: crud(getOrzMaterialPrice, addOrzRFQRecord),
  pages: { folder: '/pagesOA/OrzContractIndex/EnquiryManage', form: 'Add' },
  detailTitle: '询价',
  // A failed request gives an empty catalogue, so the form still opens and the fields can be typed
  // in.
  load: ({ organisation: OrzID }) => getOrzRFQRecord({ OrzID }, { quiet: true }).catch(() => []),
  form: () => [
    {
      ...pickOne('Name', '材料名称', 'MaterialName'),
      title: '选择材料名称',
      placeholder: '可选择，输入材料名称',
      EnableSelect: true
    },
    { code: 'SizeModel', label: '材料规格' },
    line('Unit', '单位'),
    quantity('AfterTaxPrice', '含税单价(元)'),
    quantity('PreTaxPrices', '不含税单价(元)'),
    quantity('VATRate', '增值税率(%)'),
    { ...quantity('InformationPrice', '信息价(元)'), required: true },
    line('Brand', '品牌'),
    line('Factory', '厂家'),
    line('ContactUnit', '询价联系单位'),
    line('Contact', '联系人'),
    phone('ContactMobile', '联系电话'),
    date('ValidTime', '有效时间'),
    line('Remark', '备注'),
    { ...attachments, label: '文件', maxlength: 1 }
  ],
  follow: {
    // Choosing a known material overwrites its size, unit and both prices, even if they were typed
    // before. A name that isn't in the catalogue leaves the fields as they are.
    Name(values, catalogue) {
      const known = catalogue.find(({ ID }) => ID === values.Name?.UserID)
      if (!known) return
      const { SizeModel, Unit, AfterTaxPrice, PreTaxPrices } = known
      Object.assign(values, { SizeModel, Unit, AfterTaxPrice, PreTaxPrices })
    }
  },
  // The size is sent under two names, SizeModel and Specifications, and the code as MaterialCode
  // and Code. For a name outside the catalogue, the codes and PriceSource are undefined.
  complete(values, { loaded: catalogue }) {
    const { MaterialCode, ClassCode, PriceSource } = catalogue.find(({ ID }) => ID === values.Name?.UserID) ?? {}
    return { ...values, Specifications: values.SizeModel, MaterialCode, Code: MaterialCode, ClassCode, PriceSource }
  },
  button: '确定',
  blocks: []
})
