/** The organisation's customers: areas, the units in them, and each unit's contacts. */
import { person } from '@/entities/codecs'
import { customerUnit } from '@/entities/customer'
import { opportunity, opportunitySummary } from '@/entities/opportunity'
import { readSummary } from '@/entities/summary'
import { area, plainAreas, type RequestContext, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { keepFor } from '../../links'
import { users } from '../../people'
import { type Row, table, withIDs } from '../../rows'
import { isChanged } from '../../saving'
import { states } from '../../workflow/model'

interface Unit extends Row {
  Name: string
  Parent_ID?: string | null
  OrzCommissionedContacts?: object[]
}

const units = table<Unit>('OrzCommissionedUnit')
const keepForBusiness = keepFor(
  [table('OrzCustomerOpportunities'), 'OrzCommissionedUnit_ID', '商机'],
  [table('OrzCustomerVisitRecord'), 'OrzCommissionedUnit_ID', '拜访记录']
)

const below = ({ ID }: Unit, { scope }: RequestContext): Unit[] => units.all(scope).filter(({ Parent_ID }) => Parent_ID === ID)

/** Units have two levels. Clients save the contacts after the unit, with their own endpoint. */
function check(unit: Unit, call: RequestContext, old?: Unit): Partial<Unit> {
  if (!unit.Name?.trim()) throwHttpError('请填写单位名称')
  if (unit.Parent_ID) {
    const parent = units.find(unit.Parent_ID, call.scope) ?? throwHttpError('所选区域不存在')
    if (parent.Parent_ID || parent.ID === unit.ID || below(unit, call).length) throwHttpError('单位只能分为两级，请重新选择区域')
  }
  return { OrzCommissionedContacts: old?.OrzCommissionedContacts ?? [] }
}

/** Clients always send the complete list, which can be empty. */
function setContacts(call: RequestContext & { unit: string }) {
  const { param } = call.body
  const unit = call.target(units, call.unit)
  return units.update(unit.ID, { OrzCommissionedContacts: Array.isArray(param) ? withIDs(param) : throwHttpError('缺少联系人') })
}

/**
 * The names of the two people of a visit are typed, but clients send them with the ID of the current user. If the name differs, the ID
 * is dropped, or the user's name would take its place.
 */
function typedPerson(sent: unknown): unknown {
  const { UserID, UserName } = person.read(sent)
  if (!UserName) return sent
  return JSON.stringify({ UserID: users.find(UserID)?.UserName === UserName ? UserID : '', UserName })
}

const opportunityFields = Object.keys(opportunity.fields) as (keyof typeof opportunity.fields)[]

const unitArea = area(units, {
  fields: customerUnit.fields,
  beforeSave: check,
  guard: (unit, call, isDeletion) => {
    if (isDeletion && below(unit, call).length) throwHttpError('请先删除该单位下的子单位')
    keepForBusiness(unit, call, isDeletion)
  },
  relations: { Parent: units },
  computed: { Children: below },
  actions: {
    'GET NewGet': ({ list }) => ({ List: list() })
  }
})

export default [
  ...plainAreas('OrzCustomerVisitRecord', {
    entered: ['CreatedUserInfo'],
    beforeSave: ({ CreatedUserInfo, Interviewee }) => ({
      CreatedUserInfo: typedPerson(CreatedUserInfo),
      Interviewee: typedPerson(Interviewee)
    })
  }),
  ...plainAreas('OrzCustomerOpportunities', {
    entered: ['CreatedUserInfo', 'CreatedTime'],
    approval: { as: ['OrzCustomerOpportunities'], summary: readSummary(opportunity, opportunitySummary) },
    // An approved record that is changed has to be approved again.
    beforeSave: (record, _, old) =>
      old && isChanged(opportunity, opportunityFields, old, record) ? { AuditStatus: states.unsent } : undefined
  }),
  unitArea,
  area(units, { address: 'UnitList', readOnly: true }),
  service('OrzCommissionedContact', { 'POST {unit}': setContacts, 'PUT {unit}': setContacts })
]
