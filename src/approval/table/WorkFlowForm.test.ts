/*
 * Mounts the form that approvers fill in and checks what agreeing stores, refuses or warns about.
 * A replaced `fetch` acts as a small server whose stored parts are in `rows`: the form writes to
 * them through requests, and tests call `change` directly to play another approver. `open` returns
 * helpers that enter text, agree, move on to another step or show the page again, all on the same
 * mounted form, so its state carries over between these calls.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import Vant from 'vant'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { registerParts } from '@/components/parts'
import { pageKey } from '@/runtime/page'
import { baseUrl } from '@/store/keys'
import { setSession } from '@/utils/request'
import type { ShownForm, WorkFlowFormOptions } from '../workFlowForm'
import WorkFlowForm from './WorkFlowForm.vue'

/**
 * ID and name are equal, so a test can name a part by its title. The same text then turns up in
 * request paths and bodies.
 */
const parts = ['技术意见', '安全意见'].map(Name => ({ ID: Name, Name }))
const header = { ID: 'note', Name: '说明', EnterType: 'input_text', FormSort: 0 }

let isOffline = false
/** The stored parts, with the text of their only field. */
let rows: { ID: string; text: string; Revision: string }[]
/**
 * Replaces the part's row and puts it at the end, so `rows` is in the order of the last writes.
 * The random number gives a text that is stored twice two different revisions, as after "可行",
 * "不可行", "可行".
 */
const change = (ID: string, text: string) => {
  const row = { ID, text, Revision: `${text} ${Math.random()}` }
  rows = [...rows.filter(other => other.ID !== ID), row]
  return row
}
const read = ({ ID, text, Revision }: (typeof rows)[number]) => ({
  ...{ ID, Revision, SysCustomTableColumns: [{ HeaderName: '说明', EnterType: 'input_text', Value: text, ShowValue: text }] }
})

beforeEach(() => {
  rows = []
  isOffline = false
  baseUrl.value = 'https://site.example.com'
  setSession({ baseUrl: () => baseUrl.value, token: () => '', onExpired: () => true })
  vi.stubGlobal('fetch', async (request: Request) => {
    if (isOffline) throw new TypeError('Failed to fetch')
    const path = decodeURIComponent(new URL(request.url).pathname)
    // Any request but a GET counts as storing a part. The response carries the new revision, which
    // the form needs to recognise later changes by others.
    if (request.method !== 'GET') {
      const { SysCustomizeTable_ID, SysCustomTableColumns } = await request.json()
      return Response.json(read(change(SysCustomizeTable_ID, SysCustomTableColumns[0].ShowValue)))
    }
    // The part is the path segment before `/GetRows`, which is why the path is decoded first. For
    // other paths `table` is undefined and the checks below go on.
    const [, table] = /([^/]+)\/GetRows$/.exec(path) ?? []
    if (table) return Response.json(rows.filter(({ ID }) => ID === table).map(read))
    if (path.includes('GetTableByID')) return Response.json({ ID: 'main', Name: '申请', Children: parts, SysCustomizeHeaders: [header] })
    return Response.json({ ID: 'row', SysCustomTableColumns: [] })
  })
})
// Also gives back the real clock, which one of the tests replaces.
afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  baseUrl.remove()
})

/** Opens the form at a step that fills in this part. */
async function open(part: string) {
  const optionsAt = (SysCustomizeTable_ID: string): WorkFlowFormOptions => ({
    ...{ ID: 'main', ProjectID: 'firm', SystemWorkFlowTemplate_ID: 'w1', pageType: 'view', PrimaryKeyValue: 'row' },
    SysCustomizeTable_ID
  })
  const on = { show: new Set<() => void>(), hide: new Set(), back: new Set() }
  const page = { shown: true, query: {}, overlays: new Set(), unsaved: new Set(), on }
  const form = mount(WorkFlowForm as Component, {
    props: { options: optionsAt(part) },
    global: { plugins: [createPinia(), Vant, { install: registerParts }], provide: { [pageKey as symbol]: page } }
  })
  await flushPromises()
  // Resolves to false if the form refuses the decision, to true if there is nothing to store, and
  // to the stored row otherwise.
  const { save: agree } = form.vm as unknown as ShownForm
  async function enter(text: string) {
    const input = form.get('.entry input')
    await input.trigger('focusin')
    await input.setValue(text)
  }
  return {
    agree,
    enter,
    async save(text: string) {
      await enter(text)
      return agree()
    },
    // Changes the options without mounting again, as when the approval is loaded anew. The next
    // part can be the same one.
    async goOn(next: string) {
      await form.setProps({ options: optionsAt(next) })
      await flushPromises()
    },
    async showAgain() {
      for (const hook of on.show) hook()
      await flushPromises()
    },
    text: () => form.get<HTMLInputElement>('.entry input').element.value,
    warning: () => form.get('.warning').text()
  }
}

test('an approver who decides two steps in a row can fill in the part of each', async () => {
  const { save, goOn } = await open('技术意见')
  await save('可行')
  await goOn('安全意见')
  await save('加固后可行')
  expect(rows).toMatchObject([{ text: '可行' }, { text: '加固后可行' }])
})

test('an approver can restore a text that another one has replaced after it was stored', async () => {
  const { save, showAgain, text } = await open('技术意见')
  await save('可行')
  change('技术意见', '不可行')
  // 600,000 ms are ten minutes. The clock is set before the page is shown again, so the hooks
  // already see the later time.
  const later = Date.now() + 600_000
  vi.spyOn(Date, 'now').mockReturnValue(later)
  await showAgain()
  expect(text()).toBe('不可行')
  // This equals the text that the form itself stored first. It has to be sent all the same,
  // because the server now holds another one.
  await save('可行')
  expect(rows).toMatchObject([{ text: '可行' }])
})

test('nobody agrees to a form before the page has shown it', async () => {
  isOffline = true
  // Without a part to fill in there is nothing to store, so the result depends only on whether the
  // form has been shown.
  const { agree } = await open('')
  expect(await agree()).toBe(false)
  isOffline = false
  // Now it appears, and the user can read it.
  expect(await agree()).toBe(false)
  await flushPromises()
  expect(await agree()).toBe(true)
})

test('an approver sees what another one has stored beside the own text, before either decision', async () => {
  const { enter, save, goOn, text, warning } = await open('技术意见')
  await enter('可行')
  change('技术意见', '不可行')
  // The approval is loaded again after the server has rejected a decision that doesn't save the part.
  await goOn('技术意见')
  expect([text(), warning()]).toEqual(['可行', '他人已填写：不可行'])

  // Replaces the text about which the user has already been warned. Agreeing must fail once more,
  // since this newer text hasn't been seen yet.
  change('技术意见', '资料不全')
  expect(await save('基本可行')).toBe(false)
  expect([text(), warning()]).toEqual(['基本可行', '他人已填写：资料不全'])
  // The second attempt overwrites the other text, because the warning has now shown exactly that
  // one.
  expect(await save('基本可行')).toMatchObject({ Revision: rows[0]?.Revision })
  expect(rows).toMatchObject([{ text: '基本可行' }])
})
