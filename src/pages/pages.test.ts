/*
 * Guards the link between area descriptions and page files, which is only text and so escapes the
 * type checker.
 */
import { expect, test } from 'vitest'
import type { Area } from '@/shapes/area/area'
import { pageOf } from '@/shapes/area/navigation'

test('the form and detail pages of all record areas exist', () => {
  // Turns '/src/pages/A/b.ts' into '/pages/A/b', the form in which areas name their pages.
  const files = Object.keys(import.meta.glob('/src/{pages,pagesOA}/**/*.{vue,ts}')).map(file => file.replace(/^\/src|\.\w+$/g, ''))
  const modules = import.meta.glob<Record<string, { area?: Area } | undefined>>(
    ['/src/{pages,pagesOA}/**/area.ts', '/src/{pages,pagesOA}/**/parts/*.ts', '!/src/**/*.test.ts'],
    { eager: true }
  )
  // Exports without an `area`, such as helpers, are skipped.
  const areas = Object.values(modules).flatMap(module => Object.values(module).flatMap(described => described?.area ?? []))
  const named = areas.flatMap(area => [area.form && pageOf(area, 'form'), area.blocks.length && pageOf(area, 'detail')])
  expect(named.filter(page => page && !files.includes(page))).toEqual([])
  // Without this, a pattern that matches no area would let the test pass.
  expect(named).not.toEqual([])
})
