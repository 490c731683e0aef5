/*
 * Tests the viewer's endpoints on a running server: model elements, linked records, views, notes,
 * added properties and the served model packages. One server, one signed-in user and one project
 * are set up for all tests, with two models that share an element ID. The tests write to the same
 * tables one after another, so a new test must allow for rows that earlier ones left behind.
 */
import { beforeAll, expect, test } from 'vitest'
import { tower as plan } from '../../../scripts/models-tower'
import { type Caller, startServer } from '../../testing'

let server: Awaited<ReturnType<typeof startServer>>
let site: Caller
const project = '11111111-2222-4333-8444-555555555555'
/**
 * The signed-in user isn't added to this project, so requests for its models must end with 403.
 */
const foreign = '21111111-2222-4333-8444-555555555555'
const at = (path: string, of = project) => `/api/Pro/${of}/${path}`
/** The ID of an element that exists in both models. */
const shared = '20001'
let tower: string
let gatehouse: string

beforeAll(async () => {
  server = await startServer()
  site = await server.logIn('site')
  const { people, rows } = server
  server.addProject(project, site)
  people.projects.insert(rows.newID(), { ID: foreign, Name: '别家的项目', ProjectType: 0, CreatedBy: '', CreatedTime: '' })
  const add = (of: string, DBName: string) => rows.table('ProjectModel').insert(of, { ID: rows.newID(), DBName }).ID
  // `DBName` selects the building data, so the two rows lead to different buildings.
  tower = add(project, plan.stem)
  gatehouse = add(project, 'DemoGatehouse001')
})

test('elements with the same ID in two models have their own names and their own place in the tree', async () => {
  // The filter travels in the form instead of the address, and must find both models.
  const where = `ID=GUID("${gatehouse}") OR ID=GUID("${tower}")`
  const form = new FormData()
  form.append('where', where)
  expect((await site.call<unknown[]>('POST', at('ProjectModel/List'), form)).data).toHaveLength(2)

  const nameIn = async (modelID: string) => (await site.get<{ name: string }>(at('ProjectModel/Component'), { modelID, glid: shared })).name
  // A lookup by element ID alone would give the same name twice.
  expect([await nameIn(tower), await nameIn(gatehouse)]).toEqual(['核心筒墙 300mm 20001', '砖墙 20001'])

  const tree = await site.get<{ glid: string; pGlid: string; name: string }[]>(at('ProjectModel/AllTree'), { modelID: tower })
  // Climbs from an element to the top and returns the names from the top down. It stops at a
  // parent ID that no row has, so the parent of the top level must not be in the tree itself.
  const above = (glid: string): string[] => {
    const row = tree.find(node => node.glid === glid)
    return row ? [...above(row.pGlid), row.name] : []
  }
  expect(above(shared)).toEqual(['-1层', '墙', '基本墙', '核心筒墙 300mm', '核心筒墙 300mm 20001'])
  // The tower has no element with this ID.
  expect((await site.call('GET', `${at('ProjectModel/Component')}?modelID=${tower}&glid=1`)).status).toBe(404)
})

test('records are linked to an element of one model, even if another model contains the same ID', async () => {
  const RelationComponent = JSON.stringify([{ ModelID: tower, ID: shared }])
  const { ID } = server.rows.table('ProjectOtherFile').insert(project, { ID: server.rows.newID(), RelationComponent })
  // No model is named here, and the link must still be found.
  expect(await site.get(at(`ComponentRelationModule/${shared}/GetModule`))).toEqual([{ TableName: 'ProjectOtherFiles' }])
  const asked = (modelID: string) =>
    site.get(at('ComponentRelationModule/GetComponentRelationInfo'), { tableName: 'ProjectOtherFiles', glid: shared, modelID })
  expect(await asked(tower)).toMatchObject([{ RelationInfo: [{ BaseData: { ID } }] }])
  expect(await asked(gatehouse)).toEqual([])
  // Records with invalid lists are skipped.
  server.rows.table('ProjectOtherFile').insert(project, { ID: server.rows.newID(), RelationComponent: `"${shared}"` })
  // The row above holds valid JSON, but a text instead of a list. This one lacks the closing
  // bracket and can't be parsed at all.
  server.rows.table('ProjectOtherFile').insert(project, { ID: server.rows.newID(), RelationComponent: `["${shared}"` })
  // The two bad rows must neither show up nor make the request fail.
  expect(await asked(tower)).toMatchObject([{ RelationInfo: [{ BaseData: { ID } }] }])

  // Deleted files are no longer listed.
  await site.call('DELETE', at(`ProjectOtherFile/${ID}`))
  expect(await asked(tower)).toEqual([])
})

test('at most one view is the default, and deleting a view returns its ID', async () => {
  const add = async () => (await site.call<{ ID: string }>('POST', at('ProjectModelView'), { View: '0,-1,0,0,0' })).data.ID
  const [first, second] = [await add(), await add()]
  const defaults = async () => {
    // `skip` would cut off both views if the server applied it. The path is also spelled with a
    // small "v", which must reach the same area.
    const views = await site.get<{ ID: string; IsDefault?: boolean }[]>(`${at('ProjectModelview')}`, { where: '1=1', skip: '10' })
    return views.filter(({ IsDefault }) => IsDefault).map(({ ID }) => ID)
  }
  const choose = (id: string) => site.call('PUT', at(`ProjectModelView/${id}/SetDefaultView`))
  await choose(first)
  await choose(second)
  // A rename sends `IsDefault` along with the name. It must not affect which view is the default.
  const renamed = new FormData()
  renamed.append('Name', '东北角')
  renamed.append('IsDefault', 'false')
  await site.call('PUT', at(`ProjectModelView/${first}`), renamed)
  expect(await defaults()).toEqual([second])
  // This ID belongs to no view, yet the request must clear the default instead of failing.
  await choose('00000000-0000-0000-0000-000000000000')
  expect(await defaults()).toEqual([])
  expect((await site.call('DELETE', at(`ProjectModelView/${first}`))).data).toBe(first)
  await choose(second)
  // The first view is deleted by now. The request must fail before it changes any view, so the
  // second one stays the default.
  expect((await choose(first)).status).toBe(404)
  expect(await defaults()).toEqual([second])
})

test('users can link elements to the same record at the same time', async () => {
  const { data: note } = await site.call<{ ID: string }>('POST', at('ProjectModelViewport'), { Title: '碰撞' })
  const [beam, slab, wall] = ['1', '2', '3'].map(ID => ({ ModelID: tower, ID }))
  const link = (elements: unknown[], changes?: { Added: unknown[]; Removed: unknown[] }) =>
    site.call<{ RelationComponent: string }>('PUT', at(`ProjectModelViewport/${note.ID}/Relation`), {
      RelationComponent: JSON.stringify(elements),
      ...(changes && { Added: JSON.stringify(changes.Added), Removed: JSON.stringify(changes.Removed) })
    })
  await link([beam])
  await link([slab, beam], { Added: [slab], Removed: [] })
  // This page was opened when only the beam was linked, and replaces it.
  const { data } = await link([wall], { Added: [wall], Removed: [beam] })
  // The stored list was slab and beam when the wall's page was saved. Taking out the beam and
  // putting the wall in front gives wall and slab. Storing the sent list as it is would have lost
  // the slab.
  expect(JSON.parse(data.RelationComponent)).toEqual([wall, slab])
})

test('users can read and add properties only for models of their own projects', async () => {
  // The address names no project, so access depends on the project of the model.
  const address = '/api/Pro/ProjectModelExtendProperty'
  const property = { Name: '澄江幕墙', ComponentName: '生产厂家', ProjectModel_ID: tower, Component_ID: shared }
  const { data } = await site.call<{ ID: string }>('POST', address, property)
  // The body also names another element, which must be ignored: only the two texts change.
  await site.call('PUT', `${address}/${data.ID}`, { Name: '改过', ComponentName: '生产厂家', Component_ID: '1' })
  expect(await site.get(`${address}/${tower}/${shared}`)).toMatchObject([{ Name: '改过', Component_ID: shared }])
  const other = server.rows.table('ProjectModel').insert(foreign, { ID: server.rows.newID() }).ID
  expect((await site.call('GET', `${address}/${other}/${shared}`)).status).toBe(403)
  expect((await site.call('POST', address, { ...property, ProjectModel_ID: other })).status).toBe(403)
  // Inserted directly, because the POST above is refused. The list must leave it out.
  server.rows.table('ProjectModelExtendProperty').insert('', { ...property, ID: server.rows.newID(), ProjectModel_ID: other })
  expect(await site.get(address)).toMatchObject([{ ID: data.ID }])
})

test('model packages are served, except for restricted ones', async () => {
  const status = async (stem: string) => {
    const name = encodeURIComponent(stem)
    return (await server.fetch(`/Quenra/ExporterTools/output/${name}/${name}.json`)).status
  }
  // Every plain object inherits a property named "constructor", so a careless lookup by name would
  // find something for it. It must count as an unknown model.
  expect(await Promise.all([plan.stem, 'DemoRestricted01', 'constructor'].map(status))).toEqual([200, 403, 404])
  // The query must arrive in the new address character for character. Decoding and encoding it
  // again could change the spaces and equals signs.
  const viewer = await server.fetch('/DOZuziz/view/DrawingModel/TKBIMModel.html?projectID=p&token%20=%20a==')
  expect(viewer.headers.get('Location')).toBe('/hybrid/model.html?projectID=p&token%20=%20a==')
})
