import './testing'
import { expect, test } from 'vitest'
import { areas } from './areas'
import { recordChanges } from './changes'
import { db } from './database'
import { handleRequest } from './dispatch'
import { organisationMembers, projects, type User, users } from './people'
import { newID, noID, table } from './rows'
import { seed } from './seeds'
import { mainProject } from './seeds/projects'
import { runInTransaction } from './transaction'

seed()
const organisation = projects.scopeOf(mainProject) ?? ''
const secret = '只有项目成员可见'
projects.update(mainProject, { Description: secret } as object)

const approvals = table('SystemWorkFlowInstance').all('')
const approval = approvals.findLast(({ ProjectInfo_ID }) => ProjectInfo_ID === mainProject)
const leave = approvals.findLast(({ TableName }) => TableName === 'OrzOAApplyRecords')
/** What a request can name in its path. */
const ids = [mainProject, organisation, approval?.ID, approval?.PrimaryKeyValue, leave?.ID, leave?.PrimaryKeyValue].map(String)

/** The endpoints of all areas with the paths of their requests, whose placeholders are filled with existing IDs. */
function* requests(): Generator<{ endpoint: string; method: string; path: string; scope: string }> {
  for (const { address, rows, actions } of areas) {
    const standard = ['GET', 'GET Count', 'POST', 'PUT', 'GET {ID}', 'PUT {ID}', 'DELETE {ID}', 'PUT {ID}/Relation']
    const record = [mainProject, organisation].flatMap(scope => rows?.all(scope)[0]?.ID ?? [])[0] ?? rows?.all()[0]?.ID ?? noID
    for (const action of new Set([...Object.keys(actions), ...(rows ? standard : [])])) {
      const [method = '', rest = ''] = action.split(' ')
      const paths = new Set([record, ...ids].map(id => rest.replace('{ID}', record).replaceAll(/\{.+?\}/g, id)))
      for (const scope of [mainProject, organisation, '', noID])
        for (const family of ['', 'Public'])
          for (const path of paths) {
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
  const hidden = new Set(others.filter(({ scope, entity }) => scope || personal.includes(String(entity))).map(({ id }) => String(id)))
  const reads = new Set<string>()
  const writes = new Set<string>()
  for (const { endpoint, method, path, scope } of requests()) {
    const sent = { Name: '外来', ProjectInfo_ID: mainProject }
    const request = { user, method, path, query: (name: string) => query.get(name.toLowerCase()), search: '', sent }
    try {
      runInTransaction(() => {
        const { result, changes } = recordChanges(() => handleRequest(request))
        const text = JSON.stringify(result) ?? ''
        const isForeign =
          scope === mainProject ||
          text.includes(secret) ||
          [...text.matchAll(/"(?:Instance)?ID":"(.+?)"/g)].some(([, id = '']) => hidden.has(id))
        if (changes.some(change => !ownScopes.includes(change.scope))) writes.add(endpoint)
        else if (isForeign) reads.add(endpoint)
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
