/*
 * Defines the list, edit form and detail page of the materials with their enquiries. The list
 * shows the enquiries below each material and opens one on its own page by handing over the
 * material and passing the position. The detail page splits RFQRecord into the newest answer and
 * the earlier ones.
 */
import { crud } from '@/api/crud'
import { addOrzRFQRecord, deleteOrzRFQRecord, getOrzMaterialPrice, putOrzRFQRecord } from '@/api/OrzContractIndex'
import { price } from '@/entities/codecs'
import { type MaterialPrice, materialPrice } from '@/entities/materialPrice'
import { openPage } from '@/runtime/stack'
import { defineRecordArea } from '@/shapes/area/area'
import { handOver } from '@/store/handed'
import { answer, answerRows, entryRows, prices } from './answer'

/**
 * Used for the area's own pages and for the page of a single enquiry.
 */
const folder = '/pagesOA/OrzContractIndex/EnquiryManage'

/** The latest answer is shown with the material, the others below it. */
const last = ({ RFQRecord: [newest] }: MaterialPrice) => newest
/**
 * Relies on RFQRecord being sorted from new to old: of [c, b, a], `last` gives c and `earlier`
 * gives [b, a]. With no enquiries, they give undefined and an empty list.
 */
const earlier = ({ RFQRecord }: MaterialPrice) => RFQRecord.slice(1)

export const materials = defineRecordArea(materialPrice, {
  name: '',
  api: crud(getOrzMaterialPrice, addOrzRFQRecord, putOrzRFQRecord, deleteOrzRFQRecord),
  pages: { folder, form: 'Add' },
  list: {
    title: '询价管理',
    size: 20,
    order: 'CreatedTime desc',
    card: [{ subject: 'Name' }],
    inner: {
      // Must return the entries of RFQRecord themselves, not copies, because `opens` looks for the
      // clicked one by identity.
      rows: ({ RFQRecord }) => RFQRecord,
      card: [
        {
          // Shows the supplier, so that the user needn't open each enquiry.
          gist: ['ContactUnit'],
          cells: [
            ['含税单价(元)', 'AfterTaxPrice', price],
            ['信息价(元)', 'InformationPrice', price]
          ]
        }
      ],
      opens(enquiry, material) {
        // Has to come before the page is opened, so that the material is there when ChildDetail
        // loads. The key is the same in both places.
        handOver('EnquiryManage', material)
        // The third enquiry is passed as index 2, which ChildDetail uses to read RFQRecord again.
        openPage(`${folder}/ChildDetail`, { Item_ID: material.ID, index: material.RFQRecord.indexOf(enquiry) })
      }
    },
    empty: '暂无相关数据'
  },
  // The price comes only from enquiries.
  form: () => [
    { code: 'Name', label: '材料名称' },
    { code: 'SizeModel', label: '材料规格' },
    { code: 'Unit', label: '单位' }
  ],
  button: '确定',
  back: { edited: 2 },
  blocks: [
    {
      subject: 'Name',
      figures: prices,
      rows: [['材料规格', 'SizeModel'], ['单位', 'Unit'], ...answerRows(last), ...entryRows],
      // A material without enquiries has no newest answer, hence the optional access.
      files: material => last(material)?.AnnexFile
    },
    { when: material => earlier(material).length, each: earlier, blocks: [{ cells: prices }, answer] }
  ]
})
