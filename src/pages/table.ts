/** Every page of the app, each fetched when it is first opened. A page lies at its route; what lies in a folder "parts" is none. */
import type { Component } from 'vue'
import Unbuilt from '@/components/Unbuilt.vue'

const files = import.meta.glob<{ default: Component }>([
  '../{pages,pagesOA}/**/*.{vue,ts}',
  '!**/parts/**',
  '!**/*.test.ts',
  '!**/area.ts',
  '!../pages/*.ts'
])

export async function findPage(path: string): Promise<Component> {
  const load = files[`..${path}.vue`] ?? files[`..${path}.ts`]
  return load ? (await load()).default : Unbuilt
}
