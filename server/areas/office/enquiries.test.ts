/*
 * Checks how enquiries build up the catalogue of materials: which material an enquiry joins, which
 * prices it replaces, and what is refused. The tests share one server and run in order, so the
 * invalid enquiries meet a catalogue that the first test has filled. They compare it before and
 * after instead of expecting it to be empty.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

interface Material {
  ID: string
  Name: string
  PreTaxPrices: number | null
  RFQRecord: { InformationPrice: number }[]
}

let boss: Caller
const catalogue = () => boss.get<Material[]>(`/api/Orz/${boss.OrzID}/OrzMaterialPrice`)
const enquire = (sent: object) => boss.call<Material>('POST', `/api/Orz/${boss.OrzID}/OrzRFQRecord`, sent)
/**
 * Amounts are text as typed, with a thousands separator in one of them. `ClientKey` identifies a
 * submission: the same key again is a retry, so each new enquiry below has its own.
 */
const steel = { Name: '螺纹钢', SizeModel: 'Φ25', Unit: 't', PreTaxPrices: '4,180.55', InformationPrice: '4200', ClientKey: 'a' }

beforeAll(async () => {
  boss = await (await startServer()).logIn('boss')
})

test('an enquiry is added once to the material with its name and size, and updates its price', async () => {
  const { ID, PreTaxPrices } = (await enquire(steel)).data
  expect(PreTaxPrices).toBe(4180.55)
  // A retry after a lost response.
  expect((await enquire(steel)).data.RFQRecord).toHaveLength(1)

  // The empty price leaves the material's 4180.55 in place, while the new enquiry goes to the
  // front of the list.
  const { data } = await enquire({ ...steel, ID, PreTaxPrices: '', InformationPrice: 4300, ClientKey: 'b' })
  expect(data).toMatchObject({ ID, PreTaxPrices, RFQRecord: [{ InformationPrice: 4300 }, { InformationPrice: 4200 }] })

  // The ID belongs to Φ25, but the size differs, so this creates a second material instead of
  // changing the chosen one.
  await enquire({ ...steel, ID, SizeModel: 'Φ20', ClientKey: 'c' })
  // The material was typed, or another size of it was chosen.
  await enquire({ ...steel, ID: undefined, SizeModel: 'Φ20', ClientKey: 'e' })
  // The chosen ID doesn't fit the size again, but Φ20 now exists and is found by its name. Φ25
  // therefore has enquiries a and b, and Φ20 has c, e and f.
  await enquire({ ...steel, ID, SizeModel: 'Φ20', ClientKey: 'f' })
  expect((await catalogue()).map(({ RFQRecord }) => RFQRecord.length)).toEqual([2, 3])

  // Another user's page doesn't contain the newest enquiry. Renaming the material there keeps it.
  const old = { ...data, RFQRecord: data.RFQRecord.slice(1), Name: '热轧螺纹钢' }
  const renamed = await boss.call<Material>('PUT', `/api/Orz/${boss.OrzID}/OrzMaterialPrice/${ID}`, old)
  expect(renamed.data).toMatchObject({ Name: '热轧螺纹钢', RFQRecord: [{ InformationPrice: 4300 }, { InformationPrice: 4200 }] })
})

test.for([
  ['信息价没有填写', { InformationPrice: '' }],
  ['含税单价填写有误', { AfterTaxPrice: '面议' }],
  ['材料规格没有填写', { SizeModel: ' ' }]
] as const)('an invalid enquiry is rejected: %s', async ([reason, wrong]) => {
  const before = await catalogue()
  // `wrong` comes last to replace a valid value. The key is unused, so the request can't be taken
  // for a retry.
  const { status, data } = await enquire({ ...steel, ClientKey: 'd', ...wrong })
  expect([status, data]).toMatchObject([400, { Message: reason }])
  expect(await catalogue()).toEqual(before)
})
