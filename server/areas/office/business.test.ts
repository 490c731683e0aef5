/*
 * Exercises customers, opportunities and contracts through the server as one ordinary member. It
 * covers the limits on nesting and deletion, edits based on an outdated revision, and the changes
 * that make an approval void. The tests share one organisation, so the contract test cleans up
 * before the totals are checked.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Answer, approvals, createStep, decide, setUpApprovals } from '../../workflow/testing'

/**
 * One shape for the answers of several tables. A refusal carries a Message, so an answer fills
 * only some of these fields.
 */
interface Held {
  ID: string
  Message: string
  Revision: string
  AuditStatus: number
  Children: Held[]
  OrzCommissionedContacts: { Name: string }[]
}

let here: Awaited<ReturnType<typeof setUpApprovals>>
let orz: string
/**
 * Returns the data without the status, which is why refusals are recognised by their Message
 * below.
 */
const ask = async (method: string, address: string, body?: object) => (await here.site.call<Held>(method, `${orz}/${address}`, body)).data
beforeAll(async () => {
  here = await setUpApprovals()
  orz = `/api/Orz/${here.site.OrzID}`
})

test("customers have two levels, and editing a customer doesn't change its contacts", async () => {
  const add = (Name: string, Parent_ID: string | null = null) => ask('POST', 'OrzCommissionedUnit', { Name, Parent_ID })
  const area = await add('余杭片区')
  const unit = await add('临溪市档案馆', area.ID)
  expect((await add('档案馆分馆', unit.ID)).Message).toBe('单位只能分为两级，请重新选择区域')

  const address = `OrzCommissionedContact/${unit.ID}`
  await ask('POST', address, { param: [{ Name: '窦建民' }, { Name: '方国平' }] })
  // The empty list of contacts in this edit must be ignored, as contacts have an address of their
  // own. The revision is kept for the conflict below.
  const { Revision: BaseRevision } = await ask('PUT', `OrzCommissionedUnit/${unit.ID}`, { Code: 'DAG', OrzCommissionedContacts: [] })
  expect((await ask('GET', `OrzCommissionedUnit/${unit.ID}`)).OrzCommissionedContacts).toHaveLength(2)
  // Another user has saved the unit between the two requests.
  await ask('PUT', `OrzCommissionedUnit/${unit.ID}`, { Code: 'LXDAG' })
  expect((await ask('PUT', address, { param: [], BaseRevision })).Message).toBe('该数据刚被他人修改，请重新保存')
  // Without a BaseRevision there is nothing to compare, so the empty list replaces both contacts.
  await ask('PUT', address, { param: [] })
  expect(await ask('GET', `OrzCommissionedUnit/${unit.ID}`)).toMatchObject({ Parent: { Name: '余杭片区' }, OrzCommissionedContacts: [] })

  expect((await ask('DELETE', `OrzCommissionedUnit/${area.ID}`)).Message).toBe('请先删除该单位下的子单位')
  // The unit has to go first, since the area can't be deleted while it has a child.
  await ask('DELETE', `OrzCommissionedUnit/${unit.ID}`)
  expect((await ask('DELETE', `OrzCommissionedUnit/${area.ID}`)).ID).toBe(area.ID)
})

test("an opportunity can't be edited during its approval, and needs a new approval after a change", async () => {
  const { boss, site, template } = here
  const { ID } = await ask('POST', 'OrzCustomerOpportunities', { KeyPerson: '方国平' })
  const way = template([createStep('经理', [boss])], { TableNames: ['OrzCustomerOpportunities'] })
  const request = { TableName: 'OrzCustomerOpportunities', PrimaryKeyValue: ID, WorkFlowTemplate_ID: way, JsonData: '{}' }
  const send = async () => (await site.call<Answer>('POST', approvals, request)).data
  const { InstanceID } = await send()
  const change = () => ask('PUT', `OrzCustomerOpportunities/${ID}`, { KeyPerson: '裴文静' })
  expect((await change()).Message).toContain('审批中')
  expect(await decide(boss, `${approvals}/${InstanceID}`, 'Next')).toBe(3)
  // Sends the value that is already stored, so the approval stands. The AuditStatus of 0 in the
  // body is ignored.
  expect((await ask('PUT', `OrzCustomerOpportunities/${ID}`, { KeyPerson: '方国平', AuditStatus: 0 })).AuditStatus).toBe(3)
  expect((await change()).AuditStatus).toBe(0)
  // The form sends an empty text for a person that was removed.
  expect(await ask('PUT', `OrzCustomerOpportunities/${ID}`, { CreatedUserInfo: '' })).toMatchObject({ CreatedUserInfo: '' })
  // The change has reset the status, so the same record can be submitted again.
  expect((await send()).InstanceID).toBeTruthy()
})

test('an approved contract needs a new approval after a change of its amount or client', async () => {
  const { ID } = await ask('POST', 'OrzBusinessContract', { Name: '监理合同', CodeDate: '2026-03-01', ContractAmount: 5000, Remark: '' })
  const edit = async (fields: object) => {
    // Sets the contract back to approved before each edit, so that no case depends on the one
    // before.
    here.server.rows.table('OrzBusinessContract').update(ID, { AuditStatus: 3 })
    return (await ask('PUT', `OrzBusinessContract/${ID}`, fields)).AuditStatus
  }
  // The formatted amount equals the stored 5000, and a remark doesn't affect the approval.
  expect(await edit({ ContractAmount: '5,000.00', Remark: '一式四份' })).toBe(3)
  expect([await edit({ ContractAmount: 6000 }), await edit({ CustomerUnit: ID, CustomerUnitName: '档案馆' })]).toEqual([0, 0])
  // The totals of the next test include all contracts of the organisation, so this one must not
  // remain.
  await ask('DELETE', `OrzBusinessContract/${ID}`)
})

test('contracts are listed with their child contracts, and the totals include all pages of the list', async () => {
  const add = (Name: string, more: object) => ask('POST', 'OrzBusinessContract', { Name, CodeDate: '2026-03-01', ...more })
  // The ReceivedAmount sent here must not count. The totals use the receipts that are written to
  // the row below.
  const whole = await add('全过程咨询合同', { ContractAmount: '1,000,000.10', ReceivedAmount: 999 })
  const part = await add('补充协议', { Parent_ID: whole.ID, ContractAmount: 0.2 })
  await add('补充协议之一', { Parent_ID: part.ID })
  here.server.rows.table('OrzBusinessContract').update(whole.ID, { EarlierReceipts: 400_000.05, Expenditure: 100_000 } as object)

  // The only contract at the top level is on the first page, so the second is empty but still has
  // the totals. The amounts add up to 1,000,000.30. Less 400,000.05 received, 600,000.25 is open,
  // and less 100,000 spent, the profit is 900,000.30.
  expect(await ask('GET', 'OrzBusinessContract/V2?where=1=1&take=1&skip=1')).toEqual({
    data: [],
    TotalContractAmount: 1_000_000.3,
    TotalUnReceivedAmount: 600_000.25,
    TotalExpenditure: 100_000,
    TotalProfit: 900_000.3
  })
  // The third level isn't needed in the answer: a flag on the child tells that it has children.
  expect(await ask('GET', 'OrzBusinessContract/V2')).toMatchObject({ data: [{ Children: [{ Name: '补充协议', HasChidren: true }] }] })
  expect((await add('监理合同', { ContractAmount: '约十万' })).Message).toContain('填写有误')
  expect((await ask('DELETE', `OrzBusinessContract/${part.ID}`)).Message).toBe('请先删除该合同下的子合同')
})
