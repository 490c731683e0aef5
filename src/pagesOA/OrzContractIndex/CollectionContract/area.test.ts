/*
 * Checks which state number `complete` sends for a chosen state name.
 */
import { expect, test } from 'vitest'
import { orzSetting } from '@/store/keys'
import { contracts } from './area'

// In the first case the record reads "洽谈中", so "已签订" counts as a change. In the others the stored
// number has no name, so both sides are '' and the number stays.
test.each([
  ['a selected state is stored as its last index', ['洽谈中', '已签订', '已签订'], 0, '已签订', 2],
  ['a stored state that the organisation has removed is kept', ['洽谈中'], 3, '', 3],
  ["without the organisation's settings, the stored state is kept", [], 1, '', 1]
])('%s', (_, names, ContractStatus, Status, sent) => {
  orzSetting.value = [{ Key: 'OrzBusinessContractStatus', Value: JSON.stringify(names.map(Name => ({ Name }))) }]
  const record = { ...contracts.area.entity.read({ ID: '1' }), ContractStatus }
  const filling = { at: {} as never, values: {}, editing: true, record, loaded: [] }
  expect(contracts.area.complete?.({ Status }, filling)).toMatchObject({ ContractStatus: sent })
})
