/** The organisation's customers: areas, the units in them, and each unit's contacts. */
import { area, type Call, plain, service } from '../../area'
import { refuse } from '../../refusal'
import { type Row, table } from '../../rows'

interface Unit extends Row {
  Name: string
  Parent_ID?: string | null
  OrzCommissionedContacts?: object[]
}

const units = table<Unit>('OrzCommissionedUnit')

const below = ({ ID }: Unit, { scope }: Call): Unit[] => units.all(scope).filter(({ Parent_ID }) => Parent_ID === ID)

/** The whole list comes each time, also the empty one. */
function setContacts({ scope, body, unit }: Call & { unit: string }) {
  const { param } = body
  const { ID } = units.find(unit, scope) ?? refuse('该单位不存在', 404)
  return units.update(ID, { OrzCommissionedContacts: Array.isArray(param) ? param : refuse('缺少联系人') })
}

export default [
  ...plain('OrzCustomerVisitRecord', { entered: ['CreatedUserInfo'] }),
  ...plain('OrzCustomerOpportunities', {
    entered: ['CreatedUserInfo', 'CreatedTime'],
    approval: { as: ['OrzCustomerOpportunities'], fixed: true }
  }),
  area(units, {
    relations: { Parent: units },
    computed: { Children: below },
    actions: {
      'GET NewGet': ({ list }) => ({ List: list() }),
      'DELETE {ID}': ({ record, ...call }) => {
        if (below(record, call).length) refuse('请先删除该单位下的子单位')
        units.remove(record.ID)
        return record
      }
    }
  }),
  area(units, { address: 'UnitList', readOnly: true }),
  service('OrzCommissionedContact', { 'POST {unit}': setContacts, 'PUT {unit}': setContacts })
]
