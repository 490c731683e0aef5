import { flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import Vant from 'vant'
import { afterEach, expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { registerParts } from '@/components/parts'
import { pageKey } from '@/runtime/page'
import { baseUrl } from '@/store/keys'
import { setSession } from '@/utils/request'
import type { ShownForm, WorkFlowFormOptions } from '../workFlowForm'
import WorkFlowForm from './WorkFlowForm.vue'

afterEach(() => {
  vi.unstubAllGlobals()
  baseUrl.remove()
})

test('an approver who decides two steps in a row can fill in the part of each', async () => {
  const parts = ['技术意见', '安全意见'].map(Name => ({ ID: Name, Name }))
  const stored: unknown[] = []
  setSession({ baseUrl: () => baseUrl.value, token: () => '', onExpired: () => true })
  vi.stubGlobal('fetch', async (request: Request) => {
    const path = decodeURIComponent(new URL(request.url).pathname)
    if (request.method === 'POST') {
      const { SysCustomizeTable_ID } = await request.json()
      stored.push(SysCustomizeTable_ID)
      return Response.json({ ID: SysCustomizeTable_ID })
    }
    if (path.endsWith('/GetRows')) return Response.json([])
    if (path.includes('GetTableByID')) return Response.json({ ID: 'main', Name: '申请', Children: parts, SysCustomizeHeaders: [] })
    return Response.json({ ID: 'row', SysCustomTableColumns: [] })
  })
  baseUrl.value = 'https://site.example.com'

  const optionsAt = (SysCustomizeTable_ID: string): WorkFlowFormOptions => ({
    ...{ ID: 'main', ProjectID: 'firm', SystemWorkFlowTemplate_ID: 'w1', pageType: 'view', PrimaryKeyValue: 'row' },
    SysCustomizeTable_ID
  })
  const page = {
    shown: true,
    query: {},
    overlays: new Set(),
    unsaved: new Set(),
    on: { show: new Set(), hide: new Set(), back: new Set() }
  }
  const form = mount(WorkFlowForm as Component, {
    props: { options: optionsAt('技术意见') },
    global: { plugins: [createPinia(), Vant, { install: registerParts }], provide: { [pageKey as symbol]: page } }
  })
  const { save } = form.vm as unknown as ShownForm
  await flushPromises()
  await save()
  await form.setProps({ options: optionsAt('安全意见') })
  await flushPromises()
  await save()
  expect(stored).toEqual(['技术意见', '安全意见'])
})
