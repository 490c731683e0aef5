import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent } from 'vue'
import { pageKey } from '@/runtime/page'
import { makePage, setPageSource } from '@/runtime/pages'
import { markOutdated } from '@/utils/request/outdated'
import { useLoad } from './load'

test('what the user types while the page loads again in the background stays, and the page loads later', async () => {
  setPageSource({ load: () => ({}), has: () => true, home: () => '' })
  const page = makePage('/profile', {})
  let isTyping = false
  page.unsaved.add({ changed: () => isTyping, saved: () => {} })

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
  comeBack()
  isTyping = true
  await respond('second')
  expect(shown.text()).toBe('first')

  isTyping = false
  comeBack()
  await respond('third')
  expect(shown.text()).toBe('third')
})
