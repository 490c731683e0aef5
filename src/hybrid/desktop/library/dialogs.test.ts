/*
 * Opens the standard dialogs on a mounted page, presses their buttons, and compares what their
 * promises resolve to. A dialog's promise stays pending until it is answered, so a test must open
 * it, press, and only then await the result. Requests end in a stubbed `fetch`, which records them
 * and is steered by the two flags below. A new page is mounted for each test and removed after it.
 */
import { flushPromises, mount } from '@vue/test-utils'
import Vant from 'vant'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { registerParts } from '@/components/parts'
import Presented from '@/runtime/Presented.vue'
import { currentPage, openStandalonePage, type Page, pages } from '@/runtime/pages'
import { setSession } from '@/utils/request'
import { Al } from './al'
import { Form } from './form'
import { OnSite } from './site'

/** The received requests and their idempotency keys, whether the server rejects them, and whether its next response is lost. */
const came: string[] = []
const keys: (string | null)[] = []
let refuses = false
let isLost = false
beforeAll(() => {
  vi.stubGlobal('fetch', async ({ method, url }: Request) => {
    const { pathname, searchParams } = new URL(url)
    came.push(`${method} ${pathname}`)
    keys.push(searchParams.get('ClientKey'))
    // The delay keeps a request pending long enough for a second click to arrive during it.
    await new Promise(done => setTimeout(done, 10))
    // The request has already been recorded, as if the server had received it. The flag resets
    // itself, so the next attempt gets a response.
    if (isLost) {
      isLost = false
      throw new TypeError('Failed to fetch')
    }
    return new Response(refuses ? '{"Message":"不能删除"}' : '{"ID":"1"}', { status: refuses ? 400 : 200 })
  })
  setSession({ baseUrl: () => 'http://server', token: () => '', onExpired: () => false })
})
afterAll(() => vi.unstubAllGlobals())

let page: ReturnType<typeof mount>
beforeEach(() => {
  openStandalonePage()
  page = mount(Presented, { props: { page: currentPage() as Page }, global: { plugins: [Vant, { install: registerParts }] } })
  // Emptied in place, since the array is a constant. `keys` isn't cleared here, so the test that
  // counts them does it itself.
  came.length = 0
  refuses = false
  // Vitest runs the returned function after each test.
  return () => {
    page.unmount()
    pages.pop()
  }
})

/**
 * Flushes before the click so that the dialog is rendered, and afterwards so that its handlers
 * have run. It doesn't wait for the delayed response. If no button has the name, nothing is
 * clicked.
 */
async function press(name: string): Promise<void> {
  await flushPromises()
  const button = page.findAll('button').find(one => one.text() === name)
  await button?.trigger('click')
  await flushPromises()
}
const isOpen = () => page.find('.van-dialog').exists()

const text = [{ code: 'Name', label: '名称' }]
const rows = [Form.text('备注', 'Remark'), Form.radio('类别', 'Kind', ['土建', '安装'])]
const address = OnSite.Get(['福建省', '厦门市', '思明区'])
// Each row holds a name, the call, a text that must be visible, the button to press and the
// result. A question containing "删除" gets the deletion dialog, hence its other button. "关闭"
// confirms the error message, which has no cancel button, so the result isn't `undefined`. An
// untouched radio group yields its first option.
test.each([
  ['a confirmed message', () => Al.btn250('提示', '提交？'), '提交？', '确定', true],
  ['a cancelled message', () => Al.btn250('提示', '提交？'), '提示', '取消', false],
  ['a message about a deletion', () => Al.btn250('提示', '删除文件？'), '确定删除？删除后将无法恢复', '删除', true],
  ['a message with a checkbox', () => Al.Message({ tick: '同时删除文件' }), '同时删除文件', '删除', { ticked: false }],
  [
    'a message with a custom title',
    () => Al.Message({ type: 'save', header: '归档？' }),
    '归档？点击"保存"按钮即可保存成功',
    '取消',
    undefined
  ],
  ['an error message', () => Al.Message({ type: 'defeated' }), '操作失败', '关闭', { ticked: false }],
  [
    'a form with a switch',
    () => Al.Model('新建', [{ el: 's', code: 'Open', label: '公开', required: false }]),
    '公开',
    '确定',
    { Open: false }
  ],
  [
    'a form with initial values',
    () => Al.Model('改名', text, { values: { ID: '7', Name: '甲' } }),
    '名称',
    '确定',
    { ID: '7', Name: '甲' }
  ],
  ['a form without changes', () => Al.Model('新建', rows), '土建', '确定', { Remark: '', Kind: '土建' }],
  [
    'a form with fields that belong together',
    () =>
      Al.Model('新建', [Form.required(Form.text('名称', 'Name')), Form.XiaLa2('负责人', ['Depart', 'Member'], [['土建'], ['张工']])], {
        values: { Name: '甲', Member: '张工' }
      }),
    '负责人',
    '确定',
    { Name: '甲', Depart: '', Member: '张工' }
  ],
  ['a stored address', () => Al.Model('地区', [Form.Site('地区', 'At')], { values: { At: address } }), '思明区', '确定', { At: address }],
  ['a cancelled form', () => Al.Model('新建', text), '名称', '取消', undefined]
])('returns the result of %s', async (_, open, said, button, answer) => {
  const answered = open()
  await flushPromises()
  // Whitespace is removed, so that the expected texts don't depend on the layout.
  expect(page.text().replaceAll(/\s/g, '')).toContain(said)
  await press(button)
  expect(await answered).toEqual(answer)
  expect(isOpen()).toBe(false)
})

test('a dialog stays open until its input is accepted', async () => {
  // An empty string keeps the dialog open just like `false`, because only null and undefined are
  // replaced by `true`. The third press therefore closes it.
  const run = vi.fn<() => unknown>().mockReturnValueOnce(false).mockReturnValueOnce('').mockReturnValue(undefined)
  const answered = Al.btn500('提示', '内容', run)
  for (const stays of [true, true, false]) {
    await press('确定')
    expect(isOpen()).toBe(stays)
  }
  expect(await answered).toBe(true)
})

test('the enter key confirms a form with valid values', async () => {
  const answered = Al.Model('新建', [Form.required(Form.text('名称', 'Name'))])
  await flushPromises()
  const field = page.find('.van-dialog input')
  await field.trigger('keydown', { key: 'Enter' })
  await flushPromises()
  // The required field is still empty, so the key must not confirm the form.
  expect(isOpen()).toBe(true)
  await field.setValue('甲')
  await field.trigger('keydown', { key: 'Enter' })
  expect(await answered).toEqual({ Name: '甲' })
})

test('a request is sent once, and only after the user has confirmed it', async () => {
  const left = Al.AlDelete('提示', '移除？', '/one')
  await press('取消')
  expect([await left, came]).toEqual([undefined, []])

  const agreed = Al.AlPost('提示', '提交？', '/one', { Name: '甲' })
  await flushPromises()
  // The button is looked up once and clicked twice, without `press`, so that the second click
  // comes while the first request is pending.
  const button = page.findAll('button').find(one => one.text() === '确定')
  await button?.trigger('click')
  await button?.trigger('click')
  expect([await agreed, came]).toEqual([{ ID: '1' }, ['POST /one']])

  refuses = true
  const refused = Al.AlDelete500('提示', '移除？', '/one')
  // Marks the rejection as handled, since it could come before the assertion below is attached.
  refused.catch(() => {})
  await press('确定')
  await expect(refused).rejects.toThrow('不能删除')
  // A refusal is final: the dialog closes and the caller gets the error, unlike after a lost
  // response.
  expect(isOpen()).toBe(false)
})

test.each([
  ['AlPost', () => Al.AlPost('提示', '提交？', '/one', { Name: '甲' })],
  ['Delete', () => Al.Delete('提示', '移除？', '/one')]
])('%s can be repeated after a lost response, without doing it twice', async (_, open) => {
  keys.length = 0
  isLost = true
  const answered = open()
  await press('确定')
  // The loading sign disappears once the attempt has failed. Pressing earlier would hit a dialog
  // that is still busy.
  await vi.waitFor(() => expect(page.find('.van-dialog .van-loading').exists()).toBe(false))
  expect(isOpen()).toBe(true)
  await press('确定')
  expect(await answered).toEqual({ ID: '1' })
  // Two requests with one distinct key show that the repetition reuses it, although `send` is
  // called again. The last check is needed because two missing keys would also count as one.
  expect([keys.length, new Set(keys).size, keys[0]]).toEqual([2, 1, expect.any(String)])
})
