/**
 * What the desktop client's pages can call, read from the source: `npm run build` writes the type declarations beside the built
 * modules, and `npm run docs` the list in docs/desktop.md.
 */
import { appendFileSync, mkdirSync, writeFileSync } from 'node:fs'
import { dirname, relative, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import ts from 'typescript'

const root = fileURLToPath(new URL('..', import.meta.url))
const source = `${root}src/`
/** The modules that the client loads, by the names of the built files. */
const modules = { library: `${source}hybrid/desktop/library/index.ts`, controller: `${source}hybrid/desktop/modelPage.ts` }

function createProgram(): ts.Program {
  const { config } = ts.readConfigFile(`${root}tsconfig.json`, ts.sys.readFile)
  const { options } = ts.parseJsonConfigFileContent(config, ts.sys, root)
  return ts.createProgram(Object.values(modules), {
    ...options,
    noEmit: false,
    incremental: false,
    tsBuildInfoFile: undefined,
    declaration: true,
    emitDeclarationOnly: true,
    rootDir: source,
    outDir: root
  })
}

/** Writes the declarations of both modules, with those of the files that they refer to. Rejects types that can't be written down. */
export function writeTypes(folder: string): void {
  const program = createProgram()
  const files = new Map<string, string>()
  const { diagnostics } = program.emit(undefined, (name, text) => files.set(resolve(name), text), undefined, true)
  if (diagnostics.length) throw new Error(ts.formatDiagnostics(diagnostics, ts.createCompilerHost({})))

  const written = new Set<string>()
  const write = (file: string): void => {
    const text = files.get(file)
    if (text === undefined || written.has(file)) return
    written.add(file)
    const linked = text.replaceAll(/((?:from |import\()["'])([@.]\/?[^"']*)/g, (whole, before: string, name: string) => {
      const target = resolve(name.startsWith('@/') ? root : dirname(file), name.replace(/^@\//, ''))
      const found = [`${target}.d.ts`, `${target}/index.d.ts`].find(path => files.has(path))
      if (!found) return whole
      write(found)
      return `${before}${relative(dirname(file), found)
        .replace(/^(?!\.)/, './')
        .replace(/\.d\.ts$/, '')}`
    })
    const place = resolve(folder, 'types', relative(root, file))
    mkdirSync(dirname(place), { recursive: true })
    writeFileSync(place, linked)
  }
  const linkTo = (file: string): string => `'./types/${relative(root, file).replace(/\.d\.ts$/, '')}'`
  for (const [name, file] of Object.entries(modules)) {
    const entry = resolve(root, relative(source, file).replace(/\.ts$/, '.d.ts'))
    write(entry)
    writeFileSync(resolve(folder, `${name}.d.ts`), `export * from ${linkTo(entry)}\n`)
  }
  // Parts of the viewer add their commands to its types, and nothing refers to them.
  const parts = [...files].flatMap(([file, text]) => (/^declare module ['"]\./m.test(text) ? file : []))
  for (const part of parts) write(part)
  appendFileSync(resolve(folder, 'controller.d.ts'), parts.map(part => `import ${linkTo(part)}\n`).join(''))
}
if (process.argv[2] === 'types') writeTypes(resolve(process.argv[3] ?? 'dist/desktop'))
