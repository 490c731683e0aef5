/*
 * Checks that the records of a project or organisation stay out of reach of people who don't
 * belong to it. The first test builds requests for the endpoints of the areas, sends them as a
 * stranger and as a colleague, and compares what got through with a short list of open endpoints.
 * Each attempt is rolled back, so that it can't influence the next one. The second test tries to
 * link a project to a contract of the office. Both use the database that is seeded once at the
 * top, where a secret text makes leaks recognisable.
 */
import './testing'
import { expect, test } from 'vitest'
import { areas } from './areas'
import { recordChanges } from './changes'
import { db } from './database'
import { handleRequest } from './dispatch'
import { registrationsOf } from './lineProjects/registration'
import { organisationMembers, type Project, projectMembers, projects, type User, users } from './people'
import { newID, noID, table } from './rows'
import { seed } from './seeds'
import { mainProject } from './seeds/projects'
import { runInTransaction } from './transaction'

seed()
const organisation = projects.scopeOf(mainProject) ?? ''
const secret = '只有项目成员可见'
projects.update(mainProject, { Description: secret } as object)
for (const { ID } of users.all()) users.update(ID, { SignPictures: secret })

/**
 * Approvals are stored under the empty scope. Calling `all` without an argument would return the
 * rows of every scope instead.
 */
const approvals = table('SystemWorkFlowInstance').all('')
const approval = approvals.findLast(({ ProjectInfo_ID }) => ProjectInfo_ID === mainProject)
const leave = approvals.findLast(({ TableName }) => TableName === 'OrzOAApplyRecords')
/** What a request can name in its path. */
const ids = [mainProject, organisation, approval?.ID, approval?.PrimaryKeyValue, leave?.ID, leave?.PrimaryKeyValue].map(String)

/** The endpoints of all areas with the paths of their requests, whose placeholders are filled with existing IDs. */
function* requests(): Generator<{ endpoint: string; method: string; path: string; scope: string }> {
  for (const { address, rows, actions } of areas) {
    const standard = ['GET', 'GET Count', 'POST', 'PUT', 'GET {ID}', 'PUT {ID}', 'DELETE {ID}', 'PUT {ID}/Relation']
    // Prefers a record of the main project, then one of the organisation, because those are what
    // outsiders must not reach. An area without rows falls back to `noID`.
    const record = [mainProject, organisation].flatMap(scope => rows?.all(scope)[0]?.ID ?? [])[0] ?? rows?.all()[0]?.ID ?? noID
    for (const action of new Set([...Object.keys(actions), ...(rows ? standard : [])])) {
      const [method = '', rest = ''] = action.split(' ')
      // `{ID}` takes the area's own record, and other placeholders take each ID in turn. For "PUT
      // {ID}" all results are equal, and the set keeps one path.
      const paths = new Set([record, ...ids].map(id => rest.replace('{ID}', record).replaceAll(/\{.+?\}/g, id)))
      for (const scope of [mainProject, organisation, '', noID])
        for (const family of ['', 'Public'])
          for (const path of paths) {
            // An address such as "A/B" becomes "A/scope/B", whichever the family. Empty parts
            // leave repeated slashes, which the next line collapses.
            const parts = address.includes('/') ? address.replace('/', `/${scope}/`) : `${family}/${scope}/${address}`
            yield { endpoint: `${method} ${address}/${rest}`, method, path: `/api/${parts}/${path}`.replaceAll(/\/+/g, '/'), scope }
          }
    }
  }
}

const query = new Map(
  Object.entries({
    projectid: mainProject,
    orzid: organisation,
    opid: mainProject,
    key: `${mainProject}mobilemenus`,
    type: '0',
    level: '0'
  })
)

/** Sends every request as a user, and returns the endpoints that reveal or change records of others. */
function tryAll(user: User, ownScopes: string[]) {
  const others = db.all('select id, scope, entity from record').filter(({ scope }) => !ownScopes.includes(String(scope)))
  // Stored without an owner, for those who take part.
  const personal = ['SystemWorkFlowInstance', 'SystemNotice', 'ActionLog']
  // Records without a scope are mostly shared, so they only count as hidden if they belong to one
  // of the personal tables.
  const hidden = new Set(others.filter(({ scope, entity }) => scope || personal.includes(String(entity))).map(({ id }) => String(id)))
  const reads = new Set<string>()
  const writes = new Set<string>()
  // Saving rejects a reference to the project before it checks anything else.
  const bodies = [{ Name: '外来' }, { Name: '外来', ProjectInfo_ID: mainProject }]
  // A GET is sent once, with the second body, while other methods are tried with both.
  const tries = [...requests()].flatMap(request => bodies.slice(request.method === 'GET' ? 1 : 0).map(sent => ({ ...request, sent })))
  for (const { endpoint, method, path, scope, sent } of tries) {
    const request = { user, method, path, query: (name: string) => query.get(name.toLowerCase()), search: '', sent }
    try {
      runInTransaction(() => {
        const { result, changes } = recordChanges(() => handleRequest(request))
        const text = JSON.stringify(result) ?? ''
        // Neither user belongs to the main project, so any answer in its scope counts, even an
        // empty one. Elsewhere the text must contain the secret or a hidden ID. The pattern
        // matches "ID" and "InstanceID" but not "UserID", because the quote must come directly
        // before.
        const isForeign =
          scope === mainProject ||
          text.includes(secret) ||
          [...text.matchAll(/"(?:Instance)?ID":"(.+?)"/g)].some(([, id = '']) => hidden.has(id))
        if (changes.some(change => !ownScopes.includes(change.scope))) writes.add(endpoint)
        else if (isForeign) reads.add(endpoint)
        // Throwing makes the transaction roll back. It must come last: the two sets live outside
        // the database and keep what was noted before.
        throw new Error('undone')
      })
    } catch {
      // Rejected, or undone.
    }
  }
  return { reads: [...reads], writes: [...writes] }
}

test("people from outside a project read and change none of its records, and strangers none of the organisation's", () => {
  const [stranger, colleague] = ['外人', '同事'].map(UserName => users.insert('', { ID: newID(), UserName })) as [User, User]
  organisationMembers.insert(organisation, { ID: newID(), UserID: colleague.ID })
  // A QR code opens the briefing that it names, and everybody can add templates for permits.
  const open = { reads: ['GET ProjectCurrencyMeeting/{ID}'], writes: ['POST ReportApprovalVersion/'] }
  expect(tryAll(stranger, [stranger.ID])).toEqual(open)
  expect(tryAll(colleague, [colleague.ID, organisation])).toEqual(open)
})

test.each([
  [1, 'OrzBusinessContract_ID'],
  [7, 'Contract_ID']
])("a member from another firm can't read a contract of the office by linking it to a project of line %i", (line, field) => {
  const user = users.insert('', { ID: newID(), UserName: '外单位' })
  const { ID: project } = projects.all(organisation).find(({ ProjectType }) => ProjectType === line) as Project
  projectMembers.insert(project, { ID: newID(), UserID: user.ID })
  const { ID } = table('OrzBusinessContract').insert(organisation, { ID: newID(), Name: '保密合同' })
  const send = (method: string, path: string, sent?: object) =>
    handleRequest({ user, method, path: `/api/Pro/${project}/${path}`, query: () => undefined, search: '', sent })

  const address = registrationsOf(line)?.entity ?? ''
  // The same contract in several spellings: as it is, in capitals, in a list, as JSON text and as
  // an object. Each must be refused, or the check could be bypassed by changing the form of the
  // ID.
  for (const link of [ID, ID.toUpperCase(), [ID], JSON.stringify([ID]), { ID }])
    expect(() => send('PUT', address, { ID: table(address).all(project)[0]?.ID, [field]: link })).toThrow('所选内容不存在')
  expect(JSON.stringify(send('GET', `ProjectContractRelation/${project}/${line}`))).not.toContain('保密合同')
})
