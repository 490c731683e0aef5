/** All pages of a project's workspace, by their files. */
import type { Component } from 'vue'

export const pages = import.meta.glob<Component>(
  [
    '/src/pages/**/*.{vue,ts}',
    '/src/components/yq-cockpit/components/iframe.vue',
    '!/src/**/parts/**',
    '!/src/**/tab/tab.vue',
    '!/src/pages/login/login.vue',
    '!/src/**/*.test.ts',
    '!/src/**/area.ts',
    '!/src/pages/*.ts'
  ],
  { eager: true, import: 'default' }
)
