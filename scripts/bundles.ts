/**
 * The bundles of the build: one for the login page, one for the first page after it, and one for the rest of the component library.
 * The other pages share one bundle for each mode, see src/pages/table.ts.
 */
import { fileURLToPath } from 'node:url'
import { normalizePath, type Plugin, type Rolldown } from 'vite'

type Group = NonNullable<Exclude<NonNullable<Rolldown.OutputOptions['codeSplitting']>, boolean>['groups']>[number]

const place = (id: string): string => /\/src\/([^?]*)/.exec(id)?.[1] ?? ''

/** The component library imports all its components in one file. This bundle has those that the login page doesn't need. */
const shownFirst =
  /\/vant\/es\/(action-bar|action-bar-button|action-sheet|badge|button|cell|cell-group|config-provider|dialog|divider|field|icon|loading|overlay|popup|toast|composables|locale|utils)\//
const vant: Group = {
  name: 'vant',
  priority: 4,
  test: id => /\/@?vant\/(es|popperjs)\//.test(id) && !shownFirst.test(id),
  includeDependenciesRecursively: false
}

const fileOf = (name: string): string => normalizePath(fileURLToPath(new URL(`../src/${name}`, import.meta.url)))
/** Excluded from the bundle, because it starts the app: the viewer's pages load the same bundle. */
const starter = fileOf('main.ts')

/** Returns a bundle with some files, everything that they import, and the modules that match `belongs`. */
function createBundle(name: string, priority: number, files: string[], belongs = (_: string) => false): Group {
  const included = new Set(files.map(fileOf))
  let isComplete = false
  return {
    priority,
    debugName: name,
    name(id, modules) {
      // The loop also visits the modules that it adds to the set.
      if (!isComplete) for (const file of included) for (const next of modules.getModuleInfo(file)?.importedIds ?? []) included.add(next)
      isComplete = true
      return (included.has(id) && id !== starter) || belongs(id) ? name : null
    }
  }
}
const start = createBundle('start', 3, ['main.ts', 'pages/login/login.vue'])
const isShared = (id: string) =>
  /^(shapes|approval|forms|components|entities|api|store|common)\//.test(place(id)) && !/richText|webview|charts\/Drawing/.test(id)
/** The modules that all pages after the login share, and the first pages themselves. Large modules are loaded on demand. */
const main: Group = {
  ...createBundle('main', 2, ['pages/table.ts', 'pages/tab/tab.vue', 'pages/project/tab/tab.vue', 'pagesOA/tab/tab.vue'], isShared),
  maxModuleSize: 40_000
}

export const bundles = { groups: [vant, start, main] }

/**
 * The component library embeds its icon font in its styles. This plugin moves it to a file, which is loaded when the first icon is shown.
 */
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

/** Leaves out the Draco decoders that three.js has for other files than glTF. They would add 1 MB to the installed app. */
export const gltfDecoderOnly = (): Plugin => ({
  name: 'gltf-decoder-only',
  enforce: 'pre',
  transform: {
    filter: { id: /\/DRACOLoader\.js$/ },
    handler: code => code.replaceAll(/new URL\( '\.\.\/libs\/draco\/draco_.*?\.toString\(\)/g, 'undefined')
  }
})
