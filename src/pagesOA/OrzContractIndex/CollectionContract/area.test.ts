import { expect, test } from 'vitest'
import { orzSetting } from '@/store/keys'
import { contracts } from './area'

test.each([
  ['a chosen state goes by its last place', ['洽谈中', '已签订', '已签订'], 0, '已签订', 2],
  ['one that the organisation no longer knows stays', ['洽谈中'], 3, '', 3],
  ['without the settings it stays, too', [], 1, '', 1]
])('%s', (_, names, ContractStatus, Status, sent) => {
  orzSetting.value = [{ Key: 'OrzBusinessContractStatus', Value: JSON.stringify(names.map(Name => ({ Name }))) }]
  const record = { ...contracts.area.entity.read({ ID: '1' }), ContractStatus }
  const filling = { at: {} as never, values: {}, editing: true, record, loaded: [] }
  expect(contracts.area.complete?.({ Status }, filling)).toMatchObject({ ContractStatus: sent })
})
