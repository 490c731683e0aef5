/**
 * Extracts the API for the pages of the desktop client from the source: `npm run build` writes type declarations beside the built modules,
 * and `npm run docs` the list in docs/desktop.md.
 */
import { appendFileSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, dirname, relative, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import ts from 'typescript'
import { normalizePath } from 'vite'
import app from '../package.json' with { type: 'json' }

const root = normalizePath(fileURLToPath(new URL('..', import.meta.url)))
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

/** The chapters of the list, with the files whose functions they contain. Constants have their own chapter. */
const chapters: Record<string, string[]> = {
  'Start and rights': ['start', 'menus', 'navigation', 'rights'],
  'Dialogs, windows and messages': ['al', 'messages', 'dialogs', 'frames', 'preview'],
  'Forms of dialogs': ['form', 'checks', 'site'],
  'Requests and filters': ['requests', 'filters', 'where', 'json', 'documentTree'],
  'Models and drawings': ['bridges', 'colours'],
  'Files and pictures': ['files', 'onFile', 'icons', 'packed', 'pictures', 'spreadsheets'],
  'Lists and trees': ['lists', 'trees'],
  'Dates and leave': ['dates', 'times', 'leave', 'leaveDays'],
  'Numbers and texts': ['values', 'capitals', 'formula'],
  'The page': ['page', 'browser', 'boxes', 'freeze']
}
const constants = 'Constants'

/** Returns the list of the API in Markdown, with the descriptions from the JSDoc comments. Throws if one is missing. */
function listFunctions(): string {
  const program = createProgram()
  const checker = program.getTypeChecker()
  const missing: string[] = []
  const listed = new Set<ts.Node>()

  const isOurs = (node: ts.Node | undefined): boolean => !!node?.getSourceFile().fileName.startsWith(source)
  const callsOf = (type: ts.Type): readonly ts.Signature[] => type.getCallSignatures()
  const membersOf = (type: ts.Type): ts.Symbol[] =>
    checker.isArrayType(type) || callsOf(type).length ? [] : type.getProperties().filter(({ declarations }) => isOurs(declarations?.[0]))

  /** Returns the name of a parameter, or the names of its elements if it takes a certain number of further arguments. */
  function namesOf(parameter: ts.Symbol): string[] {
    const type = checker.getTypeOfSymbol(parameter) as ts.TypeReference
    const { labeledElementDeclarations: elements } = (checker.isTupleType(type) ? type.target : {}) as Partial<ts.TupleType>
    const isRest = (parameter.valueDeclaration as ts.ParameterDeclaration | undefined)?.dotDotDotToken
    if (isRest && checker.isTupleType(type)) return (elements ?? []).map(element => element?.name.getText() ?? 'options')
    return [parameter.name.startsWith('__') ? 'options' : (isRest ? '...' : '') + parameter.name.replace(/^_/, '')]
  }

  /**
   * Returns the lines for a function or an object with functions. Returns none for other values, and for functions that are already listed.
   */
  function linesOf(symbol: ts.Symbol, name: string, depth = 0): string[] {
    const [declaration] = symbol.declarations ?? []
    const type = checker.getTypeOfSymbol(symbol)
    const [call] = callsOf(type)
    const inner = call && name === 'createBridges' ? call.getReturnType() : type
    const members = membersOf(inner).flatMap(member => linesOf(member, member.name, depth + 1))
    if (!declaration || listed.has(declaration) || !(call || members.length || !depth || isPanel(type))) return []
    listed.add(declaration)
    const text = ts.displayPartsToString(symbol.getDocumentationComment(checker)).replaceAll('\n', ' ')
    if (!text) missing.push(name)
    const parameters = call ? `(${call.parameters.flatMap(namesOf).join(', ')})` : ''
    return [`${'  '.repeat(depth)}- \`${name}${parameters}\`: ${text}`, ...members]
  }
  /** Whether a type is an object with functions. All of them may already be listed for another object of the same kind. */
  const isPanel = (type: ts.Type): boolean => membersOf(type).some(member => callsOf(checker.getTypeOfSymbol(member)).length)

  const exported = (file: string): ts.Symbol[] => {
    const module = program.getSourceFile(file)
    return module ? checker.getExportsOfModule(checker.getSymbolAtLocation(module) as ts.Symbol) : []
  }
  const library = new Map<string, string[]>([...Object.keys(chapters), constants].map(name => [name, []]))
  const order = Object.values(chapters).flat()
  const entries = exported(modules.library).flatMap(entry => {
    const symbol = entry.flags & ts.SymbolFlags.Alias ? checker.getAliasedSymbol(entry) : entry
    const file = symbol.valueDeclaration && basename(symbol.valueDeclaration.getSourceFile().fileName, '.ts')
    return file ? { entry, symbol, file } : []
  })
  for (const { entry, symbol, file } of entries.sort((a, b) => order.indexOf(a.file) - order.indexOf(b.file))) {
    const type = checker.getTypeOfSymbol(symbol)
    const found = Object.keys(chapters).find(name => chapters[name]?.includes(file))
    const chapter = callsOf(type).length || isPanel(type) ? (found ?? 'Dialogs, windows and messages') : constants
    library.get(chapter)?.push(...linesOf(symbol, entry.name))
  }
  const page = exported(modules.controller).find(({ name }) => name === 'openModels') as ts.Symbol
  const controller = exported(`${source}hybrid/desktop/controller.ts`).find(({ name }) => name === 'Controller') as ts.Symbol
  const parts = checker.getDeclaredTypeOfSymbol(controller).getProperties()
  const list = [
    '## `library.js`',
    ...[...library].flatMap(([title, lines]) => [`### ${title}`, lines.join('\n')]),
    '## `controller.js`',
    linesOf(page, page.name).join('\n'),
    '### The controller',
    parts
      .flatMap(part => (isOurs(part.declarations?.[0]) ? linesOf(part, part.name, 1) : []))
      .join('\n')
      .replaceAll(/^ {2}/gm, '')
  ]
  if (missing.length) throw new Error(`No JSDoc: ${missing.join(', ')}`)
  return list.join('\n\n')
}

const guide = `${root}docs/desktop.md`
const mark = '<!-- The rest is written by `npm run docs`. -->'
/** Returns the guide as it is in the file, and with the current list. */
export function readGuide(): { written: string; current: string } {
  const written = readFileSync(guide, 'utf8')
  return { written, current: `${written.split(mark)[0]}${mark}\n\n${listFunctions()}\n` }
}

/** Returns the packages that declarations import, with the versions of this project. */
function packagesOf(declarations: Iterable<string>): Record<string, string> {
  const imported = new Set(
    [...declarations].flatMap(text => Array.from(text.matchAll(/(?:from |import\()["']((?:@[\w-]+\/)?[\w-]+)/g), ([, name]) => name))
  )
  const installed = Object.entries({ ...app.dependencies, ...app.devDependencies })
  return Object.fromEntries(installed.filter(([name]) => imported.has(name.replace('@types/', ''))))
}

/** Returns the path from a folder to a declaration, as imports name it. */
const pathOf = (folder: string, file: string): string => normalizePath(relative(folder, file)).replace(/\.d\.ts$/, '')

/**
 * Writes the type declarations of both modules and of the files that they import, with a list of the packages that they need. Throws if a
 * type can't be declared.
 */
export function writeTypes(folder: string): void {
  const program = createProgram()
  const files = new Map<string, string>()
  const { diagnostics } = program.emit(undefined, (name, text) => files.set(resolve(name), text), undefined, true)
  if (diagnostics.length) throw new Error(ts.formatDiagnostics(diagnostics, ts.createCompilerHost({})))

  const written = new Set<string>()
  const texts: string[] = []
  const write = (file: string): void => {
    const text = files.get(file)
    if (text === undefined || written.has(file)) return
    written.add(file)
    const linked = text
      .replaceAll(/^import ['"].*\.css['"];?\n/gm, '')
      .replaceAll(/((?:from |import\()["'])([@.]\/?[^"']*)/g, (whole, before: string, name: string) => {
        const target = resolve(name.startsWith('@/') ? root : dirname(file), name.replace(/^@\//, ''))
        const found = [`${target}.d.ts`, `${target}/index.d.ts`].find(path => files.has(path))
        if (!found) return whole
        write(found)
        return before + pathOf(dirname(file), found).replace(/^(?!\.)/, './')
      })
    texts.push(linked)
    const place = resolve(folder, 'types', relative(root, file))
    mkdirSync(dirname(place), { recursive: true })
    writeFileSync(place, linked)
  }
  const linkTo = (file: string): string => `'./types/${pathOf(root, file)}'`
  for (const [name, file] of Object.entries(modules)) {
    const entry = resolve(root, relative(source, file).replace(/\.ts$/, '.d.ts'))
    write(entry)
    writeFileSync(resolve(folder, `${name}.d.ts`), `export * from ${linkTo(entry)}\n`)
  }
  // Modules of the viewer extend its types with `declare module`, and no import refers to them.
  const parts = [...files].flatMap(([file, text]) => (/^declare module ['"]\./m.test(text) ? file : []))
  for (const part of parts) write(part)
  appendFileSync(resolve(folder, 'controller.d.ts'), parts.map(part => `import ${linkTo(part)}\n`).join(''))
  const list = { name: `${app.name}-desktop`, version: app.version, private: true, type: 'module', dependencies: packagesOf(texts) }
  writeFileSync(resolve(folder, 'package.json'), `${JSON.stringify(list, undefined, 2)}\n`)
}
if (process.argv[2] === 'types') writeTypes(resolve(process.argv[3] ?? 'dist-desktop'))
if (process.argv[2] === 'docs') writeFileSync(guide, readGuide().current)
