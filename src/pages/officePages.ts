/** All pages of the office, by their files. */
import type { Component } from 'vue'

export const pages = import.meta.glob<Component>(
  [
    '/src/pagesOA/**/*.{vue,ts}',
    '!/src/pagesOA/**/parts/**',
    '!/src/pagesOA/**/tab/tab.vue',
    '!/src/pagesOA/**/*.test.ts',
    '!/src/pagesOA/**/area.ts'
  ],
  { eager: true, import: 'default' }
)
