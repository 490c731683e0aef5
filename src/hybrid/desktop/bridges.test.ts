/*
 * Checks the bridges and the record links against fake panes, with spies in place of the model
 * page's functions and a stub for `fetch`. Calls go through the bridge to a plain object that
 * stands for the page's window, and the tests then read what the spies recorded. Dialog state is
 * shared with the runtime, so a call that asks a question has to be started first, answered
 * through `decide`, and only then awaited.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { dialogState } from '@/runtime/dialogs'
import { setSession } from '@/utils/request'
import { createBridges, type DrawingPage, type Mark } from './bridges'
import { createLinks, links } from './links'
import type { Pane } from './panes'

const element = { ModelID: 'm1', ModelName: '综合楼', ID: '7' }
const HighLight = vi.fn()
const models = { Model: { HighLight, GetSelected: () => [element] } }

/** Returns a pane that contains the given page after it has been opened. */
function paneOf(page: object): Pane & { open: ReturnType<typeof vi.fn> } {
  let open: Window | undefined
  return {
    // Reads the variable on each call, so the pane has no page until `open` has run.
    page: () => open,
    open: vi.fn(() => {
      open = page as unknown as Window
      return open
    })
  }
}
/** Clicks a button of the open dialog. */
async function decide(agrees: boolean): Promise<string> {
  // The question appears some time after the call that raises it, so reading it at once could find
  // nothing.
  await vi.waitUntil(() => dialogState.question)
  const { content: what, answer } = dialogState.question as NonNullable<typeof dialogState.question>
  answer(agrees)
  return what.title
}
// The tests share this spy and check exact call counts.
beforeEach(() => HighLight.mockClear())

test('if no model is open, highlighting elements opens it after a confirmation', async () => {
  const main = paneOf(models)
  const { Model } = createBridges('p', main, paneOf({}))
  expect(Model.GetSelected()).toBeUndefined()

  const refused = Model.HighLight([element])
  expect(await decide(false)).toBe('该模型未打开，是否打开并高亮构件？')
  await refused
  expect(main.open).not.toHaveBeenCalled()

  // Covers elements passed as JSON text. The repeated element must reach `HighLight` twice, while
  // its model appears once in the address, as `ids=m1`.
  const agreed = Model.HighLight(JSON.stringify([element, element]), '0,0,255')
  await decide(true)
  await agreed
  expect(main.open).toHaveBeenCalledExactlyOnceWith('/DOZuziz/view/DrawingModel/TKBIMModel.html?projectID=p&ids=m1')
  expect(HighLight).toHaveBeenCalledExactlyOnceWith([element, element], '0,0,255')
  expect(Model.GetSelected()).toEqual([element])

  // The page is open by now, so this can be awaited directly: no question needs an answer.
  await Model.HighLight([element])
  expect(HighLight).toHaveBeenCalledTimes(2)
})

test('elements are highlighted once the page has loaded its models, without a question about opening them again', async () => {
  const page = { modelProblem: '' }
  const pane = { page: () => page as unknown as Window, open: vi.fn() }
  const shown = createBridges('p', pane, paneOf({})).Model.HighLight([element])
  // Adds `Model` only after the call has begun, like a page that is still loading.
  Object.assign(page, models)
  expect([await shown, dialogState.question, pane.open.mock.calls]).toEqual([true, undefined, []])
  expect(HighLight).toHaveBeenCalledOnce()
})

test('a record can be linked again and unlinked, although its page has loaded it only once', async () => {
  const wall = { ModelID: 'm1', ID: '8' }
  const sent: Record<string, string>[] = []
  vi.stubGlobal('fetch', async (request: Request) => {
    sent.push(await request.json())
    return new Response('{}')
  })
  setSession({ baseUrl: () => 'http://server', token: () => '', onExpired: () => false })
  const GetSelected = vi.fn().mockReturnValueOnce([element]).mockReturnValueOnce([wall])
  const { LinkModel } = createLinks('p', { GetSelected, GetFilteredComponent: () => [] })
  // The same object goes into all three calls and carries no links itself, so the `[element]`
  // removed by the second request must stem from the first.
  const record = { ID: 'r' }
  for (const type of [links.selected, links.selected, links.none]) await LinkModel(type, record, 'ProjectContract')
  vi.unstubAllGlobals()

  // A request without `Removed` counts as null here, as expected for the unlinking.
  const parsed = sent.map(({ RelationComponent = '', Removed = 'null' }) => [RelationComponent, Removed].map(text => JSON.parse(text)))
  expect(parsed).toEqual([
    [[element], []],
    [[wall], [element]],
    [[], null]
  ])
})

test('relations are shown on the drawing beside the model, and each is listed once', () => {
  const page = { relationData: [], relationlistShow: false, showAllRalation: vi.fn(), GetCadRelation: () => '梁' }
  const beside = paneOf(page)
  const { Drawing } = createBridges('p', paneOf(models), beside)
  // Nothing is open beside the model yet, so both calls return undefined.
  expect([Drawing.GetSelected(), Drawing.ShowRelation([{ Data: { position: { x: 5 } } }], 1)]).toEqual([undefined, undefined])

  // The `&` in the name must be encoded, or the query would split there and `CadName` would end
  // early.
  void Drawing.OpenDrawingDiv({ ID: 'd', Name: '一层&平面', CadFileName: 'a.dwg' }, 1)
  const address = new URL(String(beside.open.mock.calls[0]), 'http://server')
  expect(Object.fromEntries(address.searchParams)).toMatchObject({ ID: 'd', CadName: '一层&平面', CadFileName: 'a.dwg' })

  const mark = (more: Partial<Mark>): [Mark] => [{ Data: { position: { x: 5 } }, ...more }]
  // The unnamed mark is listed as `circle5`, from x = 5. The second has that name already and is
  // not added again; the third is new.
  for (const relation of [mark({}), mark({ markerName: 'circle5' }), mark({ markerName: '梁', markerId: '1' })])
    Drawing.ShowRelation(relation, 1)
  const listed = (page as Partial<DrawingPage>).relationData?.flat()
  expect(listed).toMatchObject([
    { markerName: 'circle5', markerId: '标记', isEdit: false },
    { markerName: '梁', markerId: '1' }
  ])
  // Three calls draw three times, though only two relations are listed.
  expect([page.relationlistShow, page.showAllRalation.mock.calls.length, Drawing.GetSelected()]).toEqual([true, 3, '梁'])
})
