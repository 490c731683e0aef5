/*
 * Runs the forms for clashes, added properties and adjustments against a stubbed `fetch` that
 * plays the server, and checks what is sent when typing, clicks or saves overlap. Each stub
 * records the writes or keeps a stored record, and the assertions compare these with the form's
 * draft. To imitate a user who types during a request, a stub changes the draft before it returns
 * its response. The stub is global, so each test removes it at its end.
 */
import { expect, test, vi } from 'vitest'
import { createTurns } from '@/common/turns'
import { setSession } from '@/utils/request'
import type { Scene } from '../scene/scene'
import { createAddedProperties } from './addedProperties'
import { createModelChange } from './adjustment'
import { createClashForms } from './pins/clashes'

function createForms() {
  const board = { scene: { project: 'p' } as Scene, turns: createTurns(), open: () => {}, close: () => {} }
  const clashes = createClashForms(board)
  // With a report already chosen, saving a clash posts just the clash. The first test depends on
  // this, as it expects a single POST.
  Object.assign(clashes, { OptimizationproposalList: [{ ID: 'r', Name: '复核' }], AvtiveOptimizationproposalID: 'r' })
  const properties = createAddedProperties(() => ({ ModelID: 'm', ID: '1', ModelName: '' }))
  properties.Add()
  // The cast lets a partial object stand for the scene, with one selected element, `1` of model
  // `m`.
  const adjustment = createModelChange({
    engine: { commands: {} },
    models: { keysOf: () => '', slots: [] },
    selection: { ids: { value: [{ ModelID: 'm', ID: '1' }] }, clear: () => {} },
    filter: { reset: () => {} }
  } as unknown as Scene)
  return { clashes, properties, adjustment }
}
/**
 * The three rows of the next test share these forms, one form per row. The later tests create
 * their own, so that no draft carries over.
 */
const { clashes, properties, adjustment } = createForms()

// Drafts are read through functions, because a form may replace its draft object while saving. The
// adjustment's row picks `edit` or `save` at each call, since the first save can turn a new record
// into an edited one.
test.each([
  ['clash', () => clashes.DetailInfo, clashes.Save],
  ['property', () => properties.draft ?? {}, properties.Save],
  ['adjustment', () => adjustment, () => (adjustment.isEdit ? adjustment.edit(adjustment.editID) : adjustment.save())]
])('what the user types while a new %s is saved stays, and is saved next', async (_, draft, save) => {
  let stored = {}
  const writes: string[] = []
  vi.stubGlobal('fetch', async (request: Request) => {
    if (request.method !== 'GET') {
      writes.push(request.method)
      // `ID` comes last, so the server's ID wins over any in the body.
      stored = { ...stored, ...(await request.json()), ID: '7' }
    }
    // The body has been read but the response is still pending, so the store holds 风管 while the
    // draft already says 风管与梁. A PUT doesn't change the draft.
    if (request.method === 'POST') Object.assign(draft(), { Name: '风管与梁' })
    const isList = request.url.includes('ExtendProperty') && request.method === 'GET'
    return new Response(JSON.stringify(isList ? [stored] : stored))
  })
  // No later test in this file calls `setSession`.
  setSession({ baseUrl: () => 'http://server', token: () => '', onExpired: () => false })
  Object.assign(draft(), { Name: '风管', ComponentName: '梁' })
  await save()
  expect(stored).toMatchObject({ Name: '风管' })
  expect(draft()).toMatchObject({ Name: '风管与梁', ComponentName: '梁' })
  await save()
  expect(stored).toMatchObject({ Name: '风管与梁' })
  // The second save has to update record 7. Another POST would mean that the form lost the ID when
  // it kept the typed text.
  expect(writes).toEqual(['POST', 'PUT'])
  vi.unstubAllGlobals()
})

test('typing while an adjustment is saved does not undo what a colleague has changed', async () => {
  const change = createForms().adjustment
  const opened = { ID: '7', Name: '风管', MmodelID: 'm', ElementIDs: '1', Color: '#ff0000', Alpha: 0, OffsetXYZ: '0,0,0' }
  // The colleague's colour differs from the one that was opened, so sending back the opened values
  // would restore #ff0000.
  let stored = { ...opened, Color: '#00ff00' }
  vi.stubGlobal('fetch', async (request: Request) => {
    if (request.method === 'GET') return new Response(JSON.stringify([stored]))
    stored = { ...stored, ...(await request.json()) }
    change.Name = '风管与梁'
    return new Response(JSON.stringify(stored))
  })
  change.allChangeData = [{ ...opened, hide: false, isOpen: false }]
  change.beginEdit(change.allChangeData[0] as (typeof change.allChangeData)[0])
  change.Name = '梁'
  // The first edit sends 梁, and the stub then types 风管与梁, which the second edit sends. The colour
  // must stay #00ff00 both times.
  for (const Name of ['梁', '风管与梁']) {
    await change.edit('7')
    expect(stored).toMatchObject({ Name, Color: '#00ff00' })
  }
  vi.unstubAllGlobals()
})

test('a double click on a button sends one request', async () => {
  const { adjustment, properties, clashes } = createForms()
  const record = { ID: '7', Name: '风管', ComponentName: '梁', Component_ID: '1', ProjectModel_ID: 'm' }
  const change = { ...record, MmodelID: 'm', ElementIDs: '1', Color: '', Alpha: 0, OffsetXYZ: '0,0,0', hide: false, isOpen: false }
  const writes: string[] = []
  vi.stubGlobal('fetch', async ({ method, url }: Request) => {
    if (method !== 'GET') writes.push(method)
    // Writes and the GET for record 7 receive a single record, and other GETs receive a list.
    return new Response(JSON.stringify(method !== 'GET' || url.endsWith('/7') ? record : [change]))
  })
  adjustment.allChangeData = [change]
  adjustment.beginEdit(change)
  // Loads clash 7 into the form first, so that `clashes.delete` has a record to delete.
  await clashes.onClickTuDing('7')
  const buttons = [() => adjustment.edit('7'), () => adjustment.deleteData('7'), () => properties.Delete(record), clashes.delete]
  // Both clicks of a pair start before either is awaited, but the pairs run one after another,
  // which fixes the order of `writes`.
  for (const click of buttons) await Promise.all([click(), click()])
  expect(writes).toEqual(['PUT', 'DELETE', 'DELETE', 'DELETE'])
  vi.unstubAllGlobals()
})

test('a saved clash shows what a colleague has changed, and the next save keeps it', async () => {
  const form = createForms().clashes
  let stored = { ID: '7', Name: '风管', Suggestions: '', DataType: 0, ImageUrl: '[]' }
  vi.stubGlobal('fetch', async (request: Request) => {
    if (request.method === 'PUT') stored = { ...stored, ...(await request.json()) }
    return new Response(JSON.stringify(request.url.endsWith('/7') ? stored : []))
  })
  await form.onClickTuDing('7')
  for (const Suggestions of ['下移', '上移']) {
    // The stored suggestion changes behind the open form before each save. The form edits just the
    // name, so the new suggestion must survive in the store and also appear in the form.
    stored = { ...stored, Suggestions }
    form.DetailInfo.Name += '与梁'
    await form.Save()
    expect([stored.Suggestions, form.DetailInfo.Suggestions]).toEqual([Suggestions, Suggestions])
  }
  // Each round appends 与梁 to the name in the form, so two rounds turn 风管 into 风管与梁与梁.
  expect(stored.Name).toBe('风管与梁与梁')
  vi.unstubAllGlobals()
})

test.each([
  [
    'property',
    () => {
      const form = createForms().properties
      // `createForms` has already called `Add` once, before these two calls.
      const restart = () => {
        form.Add()
        form.Add()
      }
      return { draft: () => form.draft ?? {}, save: form.Save, restart }
    }
  ],
  [
    'adjustment',
    () => {
      const form = createForms().adjustment
      return { draft: () => form, save: form.save, restart: form.addElmentChange }
    }
  ]
])('a second %s can be saved while the first is still being saved', async (_, open) => {
  const sent: string[] = []
  vi.stubGlobal('fetch', async (request: Request) => {
    if (request.method === 'GET') return new Response('[]')
    const record = await request.json()
    sent.push(record.Name)
    // Using the name as the ID gives the two records different IDs.
    return new Response(JSON.stringify({ ...record, ID: record.Name }))
  })
  const { draft, save, restart } = open()
  // `map` doesn't wait for the saves, so the second draft is begun and saved while the first
  // request is pending.
  const saves = ['风管', '水管'].map(Name => {
    restart()
    Object.assign(draft(), { Name, ComponentName: '梁' })
    return save()
  })
  await Promise.all(saves)
  expect(sent).toEqual(['风管', '水管'])
  vi.unstubAllGlobals()
})

test('two clashes that are saved at the same time share their new report', async () => {
  const form = createForms().clashes
  // No report from the list is used here: the clashes need a new one, named after `TypeInfo`.
  Object.assign(form, { isSetOptimizationproposal: true, TypeInfo: { DataType: 0, Name: '净高' } })
  const sent: unknown[] = []
  vi.stubGlobal('fetch', async (request: Request) => {
    if (request.method === 'GET') return new Response('[]')
    const record = await request.json()
    sent.push([record.Name, record.ProjectOptimizationproposal_ID])
    return new Response(JSON.stringify({ ...record, ID: record.Name }))
  })
  const saves = ['风管', '水管'].map(Name => {
    void form.Get()
    form.DetailInfo.Name = Name
    return form.Save()
  })
  await Promise.all(saves)
  // Three POSTs, not four: the report goes first and without a report ID, then both clashes refer
  // to it. Their reference is 净高 because the stub returns a record's name as its ID.
  expect(sent).toEqual([
    ['净高', undefined],
    ['风管', '净高'],
    ['水管', '净高']
  ])
  vi.unstubAllGlobals()
})
