/** Every page of the app, each fetched when it is first opened. A page lies at its route; `area.ts` and files in a folder "parts" are none. */
import type { Component } from 'vue'
import Unbuilt from '@/components/Unbuilt.vue'

export { isRoute } from './routes'

const files = import.meta.glob<{ default: Component }>([
  '/src/{pages,pagesOA}/**/*.{vue,ts}',
  '/src/components/yq-cockpit/components/iframe.vue',
  '!/src/**/parts/**',
  '!/src/**/*.test.ts',
  '!/src/**/area.ts',
  '!/src/pages/*.ts'
])

export async function findPage(path: string): Promise<Component> {
  const load = files[`/src${path}.vue`] ?? files[`/src${path}.ts`]
  return load ? (await load()).default : Unbuilt
}
