/*
 * Defines the list, form and detail page of the suppliers. The form has a single Address field,
 * while the record stores Province, City and Area separately. `fill` joins the three for the form
 * and `complete` splits them again, so both must keep the same order and separator.
 */
import { crud } from '@/api/crud'
import { addOrzSupplier, deleteOrzSupplier, getOrzSupplier, putOrzSupplier } from '@/api/OrzContractIndex'
import { supplier, supplierNatures, supplierTypes } from '@/entities/supplier'
import { defineRecordArea } from '@/shapes/area/area'
import { line, paragraph } from '@/shapes/area/fields'
import { hideIfEmpty } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'

export const suppliers = defineRecordArea(supplier, {
  // The titles of its pages are only 添加, 编辑 and 详情.
  name: '',
  api: crud(getOrzSupplier, addOrzSupplier, putOrzSupplier, deleteOrzSupplier),
  sharedList: defineSharedList('projectManagement', 'SET_BIDPLANLIST', 'BidPlanList'),
  pages: { folder: '/pagesOA/OrzContractIndex/ProducerManage', form: 'Add' },
  list: {
    title: '供应商管理',
    size: 20,
    card: [
      {
        subject: 'Name',
        rows: [['供应商类别', 'SupplierType'], hideIfEmpty('供应商性质', 'SupplierNature')]
      }
    ],
    empty: '暂无相关数据'
  },
  form: () => [
    { code: 'Name', label: '供应商名称' },
    { code: 'SupplierType', label: '供应商类别', el: 'select', list: supplierTypes, placeholder: '请选择供应商类别', required: false },
    { code: 'SupplierNature', label: '供应商性质', el: 'select', list: supplierNatures, placeholder: '请选择供应商性质', required: false },
    { code: 'Address', label: '所在地', el: 'area', placeholder: '请选择所在地', required: false },
    line('SupplyCategory', '供应类别'),
    paragraph('Remark', '备注')
  ],
  // Removes commas at the end alone: 'A', 'B' and an empty Area give 'A,B'. An empty City between
  // the others stays as 'A,,C', so that each part keeps its position.
  fill: ({ Province, City, Area }) => ({ Address: [Province, City, Area].join(',').replace(/,+$/, '') }),
  complete(values) {
    // 'A,B' gives Province 'A', City 'B' and an empty Area. The defaults also cover a missing
    // Address, so the three fields are sent as text and clear whatever was stored before.
    const [Province = '', City = '', Area = ''] = values.Address?.split(',') ?? []
    return { ...values, Province, City, Area, isAdd: true, isEdit: true }
  },
  button: '确定',
  back: { edited: 2 },
  removed: '删除成功',
  blocks: [
    {
      subject: 'Name',
      rows: [
        ['供应商类别', 'SupplierType'],
        ['供应商性质', 'SupplierNature'],
        ['所在地', ({ Province, City, Area }) => Province + City + Area],
        ['供应类别', 'SupplyCategory'],
        ['备注', 'Remark']
      ]
    }
  ]
})
