/**
 * The bundles of the build: what the login page needs, what the first page after it needs, and the component library's rest.
 * The other pages share one bundle for each mode, see src/pages/table.ts.
 */
import { fileURLToPath } from 'node:url'
import type { Plugin, Rolldown } from 'vite'

type Group = NonNullable<Exclude<NonNullable<Rolldown.OutputOptions['codeSplitting']>, boolean>['groups']>[number]

const place = (id: string): string => /\/src\/([^?]*)/.exec(id)?.[1] ?? ''

/** The component library names all its parts in one file. Those that the login page doesn't show come with the first page after it. */
const shownFirst =
  /\/vant\/es\/(action-bar|action-bar-button|action-sheet|badge|button|cell|cell-group|config-provider|dialog|divider|field|icon|loading|overlay|popup|toast|composables|locale|utils)\//
const vant: Group = {
  name: 'vant',
  priority: 4,
  test: id => /\/@?vant\/(es|popperjs)\//.test(id) && !shownFirst.test(id),
  includeDependenciesRecursively: false
}

const fileOf = (name: string): string => fileURLToPath(new URL(`../src/${name}`, import.meta.url))
/** It starts the app, which the viewer's pages must not do: they take much else from the same bundle. */
const starter = fileOf('main.ts')

/** Some files of the app with all that they import, and what else belongs to them, unless another group has it. */
function reached(name: string, priority: number, files: string[], belongs = (_: string) => false): Group {
  const ways = new Set(files.map(fileOf))
  let isWalked = false
  return {
    priority,
    debugName: name,
    name(id, modules) {
      // A set that grows is walked to its new end.
      if (!isWalked) for (const way of ways) for (const next of modules.getModuleInfo(way)?.importedIds ?? []) ways.add(next)
      isWalked = true
      return (ways.has(id) && id !== starter) || belongs(id) ? name : null
    }
  }
}
const start = reached('start', 3, ['main.ts', 'pages/login/login.vue'])
const isShared = (id: string) =>
  /^(shapes|approval|forms|components|entities|api|store|common)\//.test(place(id)) && !/richText|webview|charts\/Drawing/.test(id)
/**
 * The modules of every page behind the login, with the first pages themselves. Modules with much data of their own
 * come when they are opened.
 */
const main: Group = {
  ...reached('main', 2, ['pages/table.ts', 'pages/tab/tab.vue', 'pages/project/tab/tab.vue', 'pagesOA/tab/tab.vue'], isShared),
  maxModuleSize: 40_000
}

export const bundles = { groups: [vant, start, main] }

/** The font of the library's icons stands as text within its styles. As a file it is fetched when the first icon shows, and once. */
export const fontFiles = (): Plugin => ({
  name: 'font-files',
  enforce: 'post',
  generateBundle(_, bundle) {
    for (const sheet of Object.values(bundle)) {
      if (sheet.type !== 'asset' || !sheet.fileName.endsWith('.css')) continue
      sheet.source = String(sheet.source).replaceAll(/url\(data:font\/woff2;[^)]*?base64,([^)]+)\)/g, (_, font: string) => {
        const file = this.emitFile({ type: 'asset', name: 'icons.woff2', source: Buffer.from(font, 'base64') })
        return `url(./${this.getFileName(file).split('/').at(-1)})`
      })
    }
  }
})
