/*
 * Defines a list of customer units with the units below them, built on the plain unit requests. It
 * has no form fields or detail blocks of its own.
 */
import { crud } from '@/api/crud'
import { addOrzCommissionedUnit, deleteOrzCommissionedUnit, getOrzCommissionedUnit, putOrzCommissionedUnit } from '@/api/OrzContractIndex'
import { officeEntry } from '@/common/menu'
import { customerUnit } from '@/entities/customer'
import { recordArea } from '@/shapes/area/area'
import { where } from '@/utils/where'

export const units = recordArea(customerUnit, {
  name: '',
  api: crud(getOrzCommissionedUnit, addOrzCommissionedUnit, putOrzCommissionedUnit, deleteOrzCommissionedUnit),
  pages: { folder: '/pagesOA/OrzContractIndex/CustomerManagement', form: 'AddOrzCommissionedUnit' },
  list: {
    size: 20,
    // Units with a parent would otherwise appear twice: at the top level and among the Children of
    // their parent.
    where: () => where`parent_Id=null`,
    // The menu entry is read without waiting; if it isn't there, WorkNav_ID is undefined.
    query: () => ({ WorkNav_ID: officeEntry('CustomerList')?.ID }),
    card: [{ subject: 'Name', rows: [['单位代号', 'Code']] }],
    inner: { rows: ({ Children }) => Children, card: [{ subject: 'Name', rows: [['单位代号', 'Code']] }] },
    empty: '暂无相关数据'
  },
  blocks: []
})
