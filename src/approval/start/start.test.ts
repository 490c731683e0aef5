/*
 * Mounts the dialog that starts an approval and checks what it asks of the server, what it posts
 * and when it closes. `fetch` is replaced by a function that reads `answers` and `outdated` at the
 * time of a request, so a test can change the server's behaviour while a dialog is open. `open`
 * mounts the dialog with a default request and returns helpers that act as the user or the phone.
 * They leave their traces in `asked` and `sent`, which the assertions read. Store keys and the
 * chosen project are set before a test and removed after it.
 */
import { flushPromises, mount } from '@vue/test-utils'
import Vant from 'vant'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { registerParts } from '@/components/parts'
import FormList from '@/forms/formList/formList.vue'
import { dialogState as dialogs } from '@/runtime/dialogs'
import { pageKey } from '@/runtime/page'
import { chooseProject } from '@/store/currentScope'
import { baseUrl, menuDetail, userMenuKeys, workMenu } from '@/store/keys'
import { editConflict, setSession } from '@/utils/request'
import type { StartRequest } from '../start'
import type { Kind } from './kinds'
import StartPopup from './StartPopup.vue'

const [li, he] = [
  { UserID: 'li', UserName: '李慧敏' },
  { UserID: 'he', UserName: '何志强' }
]
/**
 * `IsReplaceUser` decides whether the dialog offers a field for approvers: the manager's step has
 * one, the director's step below has none. The members' names are the placeholder of that field.
 */
const manager = { StepID: 's1', StepName: '部门经理', IsReplaceUser: true, Alternativeuser: [li, he], Memberes: [li, he] }
const fixed = { StepID: 's2', StepName: '总监', IsReplaceUser: false, Memberes: [] }
/** Templates of one menu entry. The first is for another record type. */
const twins = [
  { TemplateID: 'pay', TemplateName: '合同支付审批', TableNames: ['ProjectContractPayRecords'] },
  { TemplateID: 'w1', TemplateName: '旁站审批' },
  { TemplateID: 'w2', TemplateName: '旁站审批' }
]

/** The server's responses by the end of the URL. Other requests fail. */
let answers: Record<string, unknown>
/** The requested URLs. `sent` contains the request bodies. */
let asked: string[]
/**
 * Rejected requests are in here too, because a body is recorded before the response is chosen.
 */
let sent: Record<string, unknown>[]
/** Whether the record has changed since the summary was made. */
let outdated: boolean
beforeEach(() => {
  outdated = false
  answers = {
    '/Get': twins,
    '/NotNavToken': twins.slice(0, 2),
    '/w1': [manager, fixed],
    '/w2': [fixed],
    '/SystemWorkFlowInstance': { InstanceID: 'i1' }
  }
  asked = []
  sent = []
  setSession({ baseUrl: () => baseUrl.value, token: () => '', onExpired: () => true })
  // A request is answered by the first key of `answers` with which its path ends. Deleting a key
  // therefore makes that endpoint fail with status 500.
  vi.stubGlobal('fetch', async (request: Request) => {
    const { pathname, search } = new URL(request.url)
    asked.push(pathname + decodeURIComponent(search))
    if (request.method === 'POST') sent.push(await request.json())
    // Only the start is rejected as outdated. Templates and steps still load, so the dialog gets
    // as far as sending.
    if (outdated && pathname.endsWith('/SystemWorkFlowInstance')) return Response.json({ Message: editConflict }, { status: 409 })
    const answer = Object.entries(answers).find(([end]) => pathname.endsWith(end))?.[1]
    return Response.json(answer ?? { Message: '服务器错误' }, { status: answer ? 200 : 500 })
  })
  baseUrl.value = 'https://site.example.com:8080'
  // The requests below name no organisation, so the expected "firm" comes from this project.
  chooseProject({ ID: 'p1', Name: '', Organization_ID: 'firm' })
  // This token is the fallback for a request without `NavToken`. An empty `NavToken` doesn't fall
  // back to it, since `??` replaces only null and undefined: that is how the office case below
  // gets templates without a menu entry.
  menuDetail.value = { Url: '/WorkSpace/Other', Token: 'other' }
  workMenu.value = [
    {
      ID: '',
      Name: '',
      Url: '#',
      Token: '',
      ModuleKey: '',
      children: [{ ID: '', Name: '', ModuleKey: '', Url: '/WorkSpace/ProjectSideStation', Token: 'menu' }]
    }
  ]
  // This entry has a `NavToken` but no `Token`, unlike those of the work menu. The lookup of the
  // record's page has to find both sorts.
  userMenuKeys.value = { IsCreater: false, WorkNavList: [{ Url: '/OrzContractIndex/CollectionContract', NavToken: 'contracts' }] }
})
afterEach(() => {
  vi.unstubAllGlobals()
  chooseProject(undefined)
  for (const key of [baseUrl, menuDetail, workMenu, userMenuKeys]) key.remove()
  dialogs.message = undefined
})

/**
 * Collects the hooks that the dialog registers with its page, so that `hide` can run them. A test
 * that opens the dialog twice on one page passes the same object.
 */
const createPage = () => ({
  shown: true,
  query: {},
  overlays: new Set(),
  unsaved: new Set(),
  on: { show: new Set(), hide: new Set<() => void>(), back: new Set() }
})
/**
 * `more` overrides single fields of the request. When this resolves, the loading that the mount
 * has started is done, whether it succeeded or failed.
 */
async function open(more: Partial<StartRequest> = {}, page = createPage()) {
  const request = {
    TableName: 'ProjectSideStations',
    PrimaryKeyValue: 'r1',
    InstanceName: '一号楼',
    JsonData: { 部位: '顶板', ID: 'r1' },
    ProjectID: 'p1',
    NavToken: 'menu'
  }
  const popup = mount(StartPopup as Component, {
    props: { request: { ...request, ...more } },
    global: { plugins: [Vant, { install: registerParts }], provide: { [pageKey as symbol]: page } }
  })
  await flushPromises()
  return {
    popup,
    text: () => popup.text(),
    /** The phone hides the app, before it may end it. */
    hide() {
      for (const keepDraft of page.on.hide) keepDraft()
    },
    // Emits what the form list reports for a selected entry. The name is the same for both
    // templates of `twins`, so only `idStr` tells which one is meant.
    async choose(idStr: string) {
      await popup.get('.form').trigger('focusin')
      popup.getComponent(FormList as Component).vm.$emit('SelectBidMethod', { value: '旁站审批', code: 'BidMethod', idStr })
      await flushPromises()
    },
    // Returns the first start request in `sent`, or undefined if the dialog has sent none. Later
    // starts don't change the result, so a test has to empty `sent` before it checks another one.
    async confirm() {
      await popup.get('.van-dialog__confirm').trigger('click')
      await flushPromises()
      return sent.find(body => 'PrimaryKeyValue' in body)
    }
  }
}

/**
 * `HideData` is compared as text, so the keys must stand in the same order as in the code that
 * builds it: `href`, then `token`.
 */
const home = (place: string, url: string, token: string) => JSON.stringify({ href: `#!/app/Home/${place}/${url}`, token })
const cost = JSON.stringify({ href: '#!/app/desktop/firm/ProcessCost/c1/ProjectPayment' })
// A row holds the kind, the changes to the default request, the first URL asked, and a part of the
// body sent. Nobody selects an approver here: the project then sends null as `Executor`, but the
// tender sends "li", the first member of the step. `w1` is expected throughout, because `pay`
// names another table and is filtered out.
test.each<[Kind, Partial<StartRequest>, templates: string, body: object]>([
  [
    'project',
    {},
    '/api/SystemWorkFlowTemplate/menu/Get?id=menu&ProjectID=p1&where=Enabled=true',
    {
      Level: 0,
      ProjectType: 0,
      NavToken: 'menu',
      ProjectInfo_ID: 'p1',
      Organization_ID: 'firm',
      HideData: home('p1', '/WorkSpace/ProjectSideStation', 'menu'),
      Executor: [{ Executor: null, StepID: 's1' }]
    }
  ],
  [
    'tender',
    {},
    '/api/SystemWorkFlowTemplate/menu/Get?id=menu&ProjectID=p1&where=Enabled=true',
    { Level: 0, Executor: [{ Executor: 'li', StepID: 's1' }] }
  ],
  [
    'office',
    { ProjectID: 'firm', NavToken: 'contracts' },
    '/api/SystemWorkFlowTemplate/contracts/Get?orzID=firm&where=Enabled=true',
    {
      Level: 1,
      ProjectType: 20,
      NavToken: 'contracts',
      Organization_ID: 'firm',
      HideData: home('firm', '/OrzContractIndex/CollectionContract', 'contracts')
    }
  ],
  [
    'office',
    { ProjectID: 'firm', NavToken: '' },
    '/api/SystemWorkFlowTemplate/NotNavToken?orzID=firm',
    { Level: 1, ProjectType: 20, NavToken: 'firm', Organization_ID: 'firm' }
  ],
  [
    'cost',
    { ProjectID: 'c1' },
    '/api/SystemWorkFlowTemplate/NotNavToken?orzID=firm',
    { Level: 1, ProjectType: 20, NavToken: 'firm', Organization_ID: 'firm', HideData: cost }
  ]
])('an approval of kind %s uses the templates of its scope, and is sent with that scope', async (kind, more, templates, body) => {
  const { confirm } = await open({ kind, ...more })
  expect(asked[0]).toBe(templates)
  const common = {
    Host: 'site',
    InstanceName: '一号楼',
    JsonData: '{"部位":"顶板","ID":"r1"}',
    WorkFlowTemplate_ID: 'w1',
    TableName: 'ProjectSideStations'
  }
  expect(await confirm()).toMatchObject({ ...common, ...body })
})

test('if the server names no record types, a template without a menu entry has to be selected, and those with own forms are left out', async () => {
  const [, first, second] = twins
  // Type 2 is filtered out and type 0 counts as no type, which leaves `w1` and `w2`. With two
  // candidates and no `TableNames`, none is selected at first. `pay` is skipped above because it
  // does name its tables.
  answers['/NotNavToken'] = [{ TemplateID: 'leave', TemplateName: '请假', WorkFlowType: 2 }, { ...first, WorkFlowType: 0 }, second]
  const { text, choose, confirm } = await open({ kind: 'cost' })
  expect(await confirm()).toBeUndefined()
  expect(text()).toContain('审批流程没有填写')
  await choose('w2')
  expect(await confirm()).toMatchObject({ WorkFlowTemplate_ID: 'w2' })
})

test('if two templates have the same name, the selected one is used with its own first step', async () => {
  const { text, choose, confirm } = await open()
  // `w1` is selected at first. The text is the step's name with "审批人", followed by the placeholder
  // with the names of its members.
  await expect.poll(text).toContain('部门经理审批人李慧敏、何志强')
  await choose('w2')
  expect(text()).not.toContain('审批人')
  expect(await confirm()).toMatchObject({ WorkFlowTemplate_ID: 'w2', Executor: [{ Executor: null, StepID: 's2' }] })
})

test('if the phone has ended the app, the dialog begins with the selected template, which may have been disabled since', async () => {
  const { choose, hide } = await open()
  await choose('w2')
  hide()
  // Leaves `pay` and `w1`, so the draft names a template that is no longer offered. The dialog
  // must refuse it and not quietly start with `w1`.
  answers['/Get'] = twins.slice(0, 2)
  const { confirm: confirmDisabled, text } = await open()
  expect(await confirmDisabled()).toBeUndefined()
  expect(text()).toContain('请重新选择审批流程')

  // The refused attempt must not have dropped the draft: with `w2` offered again, this dialog
  // takes it from there without a new choice.
  answers['/Get'] = twins
  const { confirm, popup } = await open()
  expect(await confirm()).toMatchObject({ WorkFlowTemplate_ID: 'w2', Executor: [{ Executor: null, StepID: 's2' }] })
  popup.unmount() // which deletes the draft
})

test('if starting an approval fails, the dialog keeps its input and can be submitted again, after it has shown the approvers', async () => {
  // Takes out the steps and the start, so both fail at first, while the templates still load.
  const { '/w1': steps, '/SystemWorkFlowInstance': begun, ...others } = answers
  answers = others
  const { popup, text, confirm } = await open()
  await popup.get('input').setValue('顶板浇筑')
  expect(await confirm()).toBeUndefined()

  // The steps can be loaded again, but the start still fails.
  answers = { ...others, '/w1': steps }
  expect(text()).not.toContain('部门经理审批人')
  // This click only fetches the missing step. Sending at once would start an approval whose
  // approvers the user hasn't seen.
  expect(await confirm()).toBeUndefined()
  expect(text()).toContain('部门经理审批人')
  // Now the request goes out. It is returned although the server answers with status 500, and the
  // dialog stays open.
  expect(await confirm()).toMatchObject({ InstanceName: '顶板浇筑' })
  expect(popup.emitted('answer')).toBeUndefined()

  answers = { ...others, '/w1': steps, '/SystemWorkFlowInstance': begun }
  await confirm()
  expect(popup.emitted('answer')).toEqual([[true]])
})

test('the dialog names the revision of its summary, closes if the record has another one, and opens again with the same input', async () => {
  const page = createPage()
  const { popup, choose, confirm } = await open({ BaseRevision: 'r1' }, page)
  await choose('w2')
  await popup.get('input').setValue('顶板浇筑')
  outdated = true
  expect(await confirm()).toMatchObject({ BaseRevision: 'r1' })
  expect(popup.emitted('answer')).toEqual([[false]])
  // Otherwise `confirm` would return the rejected request with revision "r1" again.
  sent = []
  // The same page lets the new dialog take over title and template, while the revision comes from
  // the new request.
  const again = await open({ BaseRevision: 'r2' }, page)
  expect(await again.confirm()).toMatchObject({ BaseRevision: 'r2', InstanceName: '顶板浇筑', WorkFlowTemplate_ID: 'w2' })
})
