/*
 * Mounts the tab frame over the real page stack, with panes that log their reloads, and drives it
 * through `switchTab` and `callPreviousPage`.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent, markRaw, nextTick } from 'vue'
import { switchTab } from '@/common/pages'
import { callPreviousPage, offer } from '@/runtime/page'
import { currentPage, pages, setPageSource } from '@/runtime/pages'
import { openPage, relaunch } from '@/runtime/stack'
import { mode } from '@/store/keys'
import { versionConfig } from '@/store/tabs'
import TabFrame from './TabFrame.vue'

test('pages on top of the tabs can reload the visible tab, and switch to another one', async () => {
  setPageSource({ load: async () => ({}), has: () => true, home: () => '/' })
  mode.value = 'OA'
  const { tabPath, tabList } = versionConfig('OA')
  relaunch(tabPath)

  const reloaded: string[] = []
  const tab = (name: string) =>
    defineComponent(() => {
      offer({ reload: () => reloaded.push(name) })
      return () => name
    })
  const panes = Object.fromEntries(tabList.map(({ name }) => [name, markRaw(tab(name))]))
  const frame = mount(TabFrame, { props: { tabs: tabList, panes }, global: { stubs: { 'van-tabbar': true, 'van-tabbar-item': true } } })
  // The tick lets the frame show the new tab first. The page opened on top makes the frame the
  // previous page, which the reload is meant for; popping it restores the stack for the next
  // round.
  const reloadSeen = async () => {
    await nextTick()
    openPage('/above')
    callPreviousPage('reload')
    pages.pop()
  }

  switchTab('project')
  await reloadSeen()
  switchTab('index')
  await reloadSeen()
  // An unknown name leaves the visible tab as it is, so index is logged a second time.
  switchTab('nowhere')
  await reloadSeen()
  expect(reloaded).toEqual(['project', 'index', 'index'])

  // Switching from a page above the tabs also closes that page, leaving one entry in the stack.
  openPage('/above')
  switchTab('my')
  expect(pages).toHaveLength(1)
  expect(currentPage()).toMatchObject({ path: tabPath, query: { tab: 'my' } })
  frame.unmount()
  // The mode is shared state that would outlast this test.
  mode.remove()
})
