/*
 * Seeds the database once, reads every stored record back, and checks that the sample data is
 * consistent as a whole. The tests share `rows` and do not change them. They parse the JSON
 * bodies, either field by field through `fieldsOf` or as whole records of one entity, and compare
 * them with each other, with the menu and with the source code. Most collect the offending values
 * and expect an empty list, so that a failure shows what is wrong.
 */
import '../testing'
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { beforeAll, expect, test } from 'vitest'
import { FinishMenuKeyList, type ModuleKey } from '@/common/menuTables'
import { sumOf } from '@/entities/numbers'
import { leaderIDs } from '@/entities/workflow'
import { now } from '../clock'
import { db } from '../database'
import { seed } from '.'
import { groups } from './menuGroups'
import { buildingProjects, mainProject } from './projects'

interface Stored {
  entity: string
  id: string
  scope: string
  body: string
}
/**
 * Filled by `beforeAll`, so it can be read inside a test but not while the tests are being
 * declared.
 */
let rows: Stored[]
beforeAll(() => {
  seed()
  rows = db.all('select entity, id, scope, body from record') as unknown as Stored[]
})

/** Yields all fields of a record, including those of nested records and JSON strings. */
function* fieldsOf(value: unknown, name = ''): Generator<[name: string, value: unknown]> {
  // Text that starts with a bracket or brace is parsed, so it has to be valid JSON. Elements of an
  // array keep the name of the field that holds the array, while keys of an object replace it.
  // Null is yielded as a value, but an empty array or object, also as the text '[]', yields
  // nothing, not even its name.
  if (typeof value === 'string' && /^[[{]"?/.test(value)) yield* fieldsOf(JSON.parse(value), name)
  else if (Array.isArray(value)) for (const one of value) yield* fieldsOf(one, name)
  else if (value && typeof value === 'object') for (const [key, one] of Object.entries(value)) yield* fieldsOf(one, key)
  else yield [name, value]
}

/** Fields that contain the ID of the record itself, not of another one. */
const own = /^(ID|FileID|(SysProject)?Nave_ID|StateID|StepID|TaskID)$/

test('menu entries refer to existing pages', () => {
  const entries = groups.flatMap(group => group.entries).filter(([, module]) => FinishMenuKeyList.includes(module as ModuleKey))
  const missing = entries.filter(([, , folder]) => {
    // The page has the name of its last folder: `a/b` is looked up as `a/b/b.vue` or `a/b/b.ts`.
    // The path is relative to the directory in which the tests run.
    const page = `src/pages/WorkSpace/${folder}/${folder.split('/').at(-1)}`
    return folder !== 'hover_showSubMenu' && !existsSync(`${page}.vue`) && !existsSync(`${page}.ts`)
  })
  expect(missing).toEqual([])
})

test('IDs refer to existing records, and no record was created in the future', () => {
  const fields = rows.flatMap(({ entity, body }) =>
    [...fieldsOf(JSON.parse(body))].map(([name, value]) => ({ entity, name, text: String(value) }))
  )
  const known = new Set([...Object.values(leaderIDs), ...fields.flatMap(({ name, text }) => (own.test(name) ? text : []))])
  const wrong = fields.filter(({ name, text }) => {
    // Only text that starts like a UUID counts as a reference, so empty and null IDs pass. Times
    // are compared as text, which relies on `now()` having the same layout as `CreatedTime`.
    const isLost = /IDs?$/.test(name) && /^[\da-f]{8}-/.test(text) && !known.has(text)
    return isLost || (name === 'CreatedTime' && text > now())
  })
  expect(wrong).toEqual([])
})

test('the app or the server reads each field', () => {
  // Names are relative to each folder, so the pattern leaves out `server/seeds`. Otherwise each
  // field would be found in the very seed that writes it.
  const sources = ['src', 'server'].flatMap(folder =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).flatMap(name =>
      /^(?!seeds).*(?<!\.test)\.(ts|vue)$/.test(name) ? readFileSync(`${folder}/${name}`, 'utf8') : []
    )
  )
  // A field counts as read if its name occurs anywhere as a whole word. `ProjectInfo_ID` also
  // passes if just `ProjectInfo` occurs.
  const words = new Set(sources.flatMap(text => text.match(/\w+/g) ?? []))
  // Summaries for approvers have labels instead of fields.
  const isUnknown = (name: string) => /^\w+$/.test(name) && !words.has(name) && !words.has(name.replace(/_ID$/, ''))
  const unknown = rows.flatMap(({ entity, body }) =>
    [...fieldsOf(JSON.parse(body))].flatMap(([name]) => (isUnknown(name) ? `${entity}.${name}` : []))
  )
  expect([...new Set(unknown)]).toEqual([])
})

test('the main site is permitted and contracted before its works begin', () => {
  const of = (entity: string) => rows.filter(row => row.entity === entity).map(({ body }) => JSON.parse(body))
  const [site] = of('ProjectInfo').filter(({ ID }) => ID === mainProject)
  const named = (entity: string, name: string) =>
    of(entity).find(({ ProjectInfo_ID, Name }) => ProjectInfo_ID === mainProject && Name === name)
  // Listed in the order in which the events must happen. Sorting dates as text keeps them in time
  // order, and equal days are accepted. A missing record makes the test throw.
  const order = [
    named('ProjectContract', '工程设计合同').SignDate,
    named('ProjectContract', '施工总承包合同').SignDate,
    named('ProjectReportApproval', '施工许可证').CirculationDate,
    site.ProjectInfoSubTable.ProjectStartDate,
    named('ProjectPlan', '地下结构').ActualEndDate,
    named('ProjectPlan', '1号楼（大剧院）一至四层').ActualEndDate
  ]
  expect(order).toEqual(order.toSorted())
})

test('records of the smaller sites name nothing that only the main one has, and no works that they have not begun', () => {
  const others = buildingProjects.flatMap(({ ID }) => (ID === mainProject ? [] : ID))
  // Models, drawings and schedules show the whole building.
  const isDesign = /Menu|Model|Cad|Drawing|Process|Optimization|QRCode/
  // Design records may mention the roof, masonry or curtain wall, but other records of these sites
  // may not. The parts of the main building are excluded from both.
  const named = (entity: string) =>
    isDesign.test(entity) ? /大剧院|美术馆|裙房|连廊|东区车库/ : /大剧院|美术馆|裙房|连廊|东区车库|屋盖|桁架|舞台|屋面|砌|幕墙/
  const texts = rows.flatMap(({ entity, scope, body }) =>
    others.includes(scope)
      ? [...fieldsOf(JSON.parse(body))].flatMap(([, value]) => (named(entity).test(String(value)) ? `${entity}: ${value}` : []))
      : []
  )
  expect([...new Set(texts)]).toEqual([])
})

test('only contracts that are not commissioned directly have a tender, and its organiser takes no part', () => {
  const of = (entity: string) => rows.filter(row => row.entity === entity).map(({ body }) => JSON.parse(body))
  const direct = of('ProjectContract').flatMap(({ TenderCategory, Name }) => (TenderCategory === '直接委托' ? Name : []))
  const tenders = of('ProjectBidStart').map(({ Title }) => Title.replace(/招标$/, '合同'))
  // This line and the next prove that both lists contain something, as the comparison after them
  // would also pass with empty ones.
  expect(direct).toContain('监理服务合同')
  expect(tenders).toContain('施工总承包合同')
  expect(tenders.filter(name => direct.includes(name))).toEqual([])
  expect(of('ProjectBidRegistrationInfo').map(({ Name }) => Name)).not.toContain('岩帆工程咨询有限公司')
})

test('a client has the same contracts with the organisation as the office, and has paid what the office has received', () => {
  const of = (entity: string) => rows.filter(row => row.entity === entity).map(({ body }) => JSON.parse(body))
  const [payments, signed] = [of('ProjectContractPayRecord'), of('OrzBusinessContract')]
  const own = of('ProjectContract').filter(({ PartyBName }) => PartyBName === '岩帆工程咨询有限公司')
  // The values are compared by position, so they must stay in the same order as in the expectation
  // below. Only payments with audit status 3 count as paid.
  const facts = own.map(({ ID, ProjectInfo_ID, Name, PartyAName, ContractSignedMoney, SignDate }) => {
    const project = buildingProjects.find(project => project.ID === ProjectInfo_ID)
    const paid = payments.filter(payment => payment.ProjectContract_ID === ID && payment.AuditStatus === 3)
    return [
      project?.name + Name,
      PartyAName,
      ContractSignedMoney,
      SignDate,
      sumOf(paid.map(({ ActualPaymentAmount }) => ActualPaymentAmount))
    ]
  })
  // Guards against an empty list, which `arrayContaining` would accept. The office may have
  // further contracts that no project lists.
  expect(facts.length).toBeGreaterThan(5)
  expect(signed.map(one => [one.Name, one.CustomerUnitName, one.ContractAmount, one.SigningDate, one.EarlierReceipts])).toEqual(
    expect.arrayContaining(facts)
  )
})
