/*
 * Searches the app's source for object literals with properties that the expected type lacks, and
 * fails if it finds any. The scripts of the components are first cut out and held in memory, so
 * that one TypeScript program covers them together with the ordinary modules. A walk over the
 * syntax trees then compares each literal with its contextual type. The program's own compile
 * errors are not read here.
 */
import { fileURLToPath } from 'node:url'
import ts from 'typescript'
import { normalizePath } from 'vite'
import { expect, test } from 'vitest'

/**
 * Forward slashes and the trailing slash matter: file names of the program are compared with these
 * prefixes and shortened by their length.
 */
const root = normalizePath(fileURLToPath(new URL('..', import.meta.url)))
const source = `${root}src/`

/** Creates a program with all modules of the app, and with the scripts of its components as modules named `….vue.ts`. */
function createProgram(): ts.Program {
  const { options } = ts.parseJsonConfigFileContent(ts.readConfigFile(`${root}tsconfig.json`, ts.sys.readFile).config, ts.sys, root)
  const components = new Map<string, string>()
  for (const path of ts.sys.readDirectory(source, ['.vue'])) {
    const [before = '', script] = ts.sys.readFile(path)?.split(/<script setup lang="ts".*>|<\/script>/) ?? []
    // Keeps the line numbers.
    if (script) components.set(`${path}.ts`, before.replaceAll(/.+/g, '') + script)
  }
  const host = ts.createCompilerHost(options)
  // The original functions are taken out first, since a replacement that called itself through the
  // host would never end.
  const { fileExists, readFile } = host
  host.fileExists = path => components.has(path) || fileExists(path)
  host.readFile = path => components.get(path) ?? readFile(path)
  const modules = ts.sys.readDirectory(source, ['.ts'], ['**/*.test.ts'])
  return ts.createProgram([...components.keys(), ...modules], { ...options, incremental: false, tsBuildInfoFile: undefined }, host)
}

/**
 * Nothing certain is known about the properties of these types, so literals for them are not
 * checked.
 */
const unknown = ts.TypeFlags.Any | ts.TypeFlags.Unknown | ts.TypeFlags.Instantiable
const structured = ts.TypeFlags.Object | ts.TypeFlags.Intersection | ts.TypeFlags.NonPrimitive

/** Returns the properties of object literals that their type doesn't have, with their places. */
function findUnknown(program: ts.Program): string[] {
  const checker = program.getTypeChecker()
  /** Whether objects of the type can have any property. */
  const isOpen = (type: ts.Type): boolean =>
    type.isUnion()
      ? type.types.some(isOpen)
      : Boolean(type.flags & unknown) ||
        checker.getIndexInfosOfType(type).length > 0 ||
        (Boolean(type.flags & structured) && !type.getProperties().length)
  // One member of a union is enough: for { a } | { b }, a literal with both passes.
  const has = (type: ts.Type, name: string): boolean =>
    type.isUnion() ? type.types.some(one => has(one, name)) : Boolean(type.getProperty(name))

  const found: string[] = []
  function visit(node: ts.Node): void {
    const type = ts.isObjectLiteralExpression(node) && checker.getContextualType(node)
    if (type && !isOpen(type)) {
      for (const { name } of node.properties) {
        // Spreads have no name, and computed names can't be compared as text.
        if (!name || ts.isComputedPropertyName(name) || has(type, name.text)) continue
        const file = node.getSourceFile()
        const { line } = file.getLineAndCharacterOfPosition(name.getStart())
        found.push(`${file.fileName.slice(root.length).replace('.vue.ts', '.vue')}:${line + 1} ${name.text}`)
      }
    }
    // Literals nested in this one are checked too, whether or not it was.
    ts.forEachChild(node, visit)
  }
  for (const file of program.getSourceFiles()) if (file.fileName.startsWith(source)) visit(file)
  return found
}

test('no setting is misspelt, also where a function returns it: TypeScript only checks the others', () => {
  expect(findUnknown(createProgram())).toEqual([])
})
