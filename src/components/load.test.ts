/*
 * Mounts small components that call `useLoad`, with a page from `makePage` injected under
 * `pageKey`. The tests control when and how requests end, and check what is rendered or noted on
 * the page.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent } from 'vue'
import { pageKey } from '@/runtime/page'
import { makePage, setPageSource } from '@/runtime/pages'
import { usePageContext } from '@/shapes/pageContext'
import { markOutdated } from '@/utils/request/outdated'
import { type Loaded, useLoad } from './load'

setPageSource({ load: () => ({}), has: () => true, home: () => '' })

test('what the user types while the page loads again in the background stays, and the page loads later', async () => {
  const page = makePage('/profile', {})
  let isTyping = false
  page.unsaved.add({ changed: () => isTyping, saved: () => {} })

  // The resolvers of pending requests: `respond` answers the latest one.
  const answers: ((name: string) => void)[] = []
  const form = defineComponent(() => {
    const { value } = useLoad(() => new Promise<string>(resolve => answers.push(resolve)))
    return () => value.value
  })
  const shown = mount(form, { global: { provide: { [pageKey as symbol]: page } } })
  const respond = async (name: string) => {
    answers.pop()?.(name)
    await flushPromises()
  }
  const comeBack = () => {
    for (const hook of page.on.show) hook()
  }
  await respond('first')
  markOutdated()
  // The request starts before the user types, so its response arrives when there is something to
  // lose, and is dropped.
  comeBack()
  isTyping = true
  await respond('second')
  expect(shown.text()).toBe('first')

  isTyping = false
  // This loads again without another `markOutdated`, because a dropped response doesn't count as a
  // successful reload.
  comeBack()
  await respond('third')
  expect(shown.text()).toBe('third')
})

test('after a failure of several parts of a page, a retry of one loads the others, too', async () => {
  let isDown = true
  const fetchPart = async (name: string) => {
    if (isDown) throw new Error('timeout')
    return name
  }
  const parts: Loaded<string>[] = []
  const page = defineComponent(() => {
    parts.push(...['menu', 'stages', 'money'].map(name => useLoad(() => fetchPart(name))))
    return () => parts.map(({ value }) => value.value ?? 'failed').join()
  })
  const shown = mount(page, { global: { provide: { [pageKey as symbol]: makePage('/hub', {}) } } })
  await flushPromises()
  expect(shown.text()).toBe('failed,failed,failed')
  isDown = false
  // Its success after a failure raises the shared `recoveries`, which makes the other two failed
  // parts load.
  await parts[1]?.load()
  await flushPromises()
  expect(shown.text()).toBe('menu,stages,money')
})

test('a page that was opened without its project says so, instead of offering a retry', () => {
  const page = makePage('/stages', {})
  const stages = defineComponent(() => {
    const at = usePageContext()
    useLoad(async () => at.project)
    return () => null
  })
  mount(stages, { global: { provide: { [pageKey as symbol]: page } } })
  // Nothing is awaited: `useLoad` calls its function during setup, which reads `at.project` at
  // once.
  expect(page.problem).toBe('请从项目中打开此页面')
})
