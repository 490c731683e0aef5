import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import ts from 'typescript'
import { normalizePath } from 'vite'
import { expect, test } from 'vitest'

const root = normalizePath(fileURLToPath(new URL('..', import.meta.url)))

/** Returns the new files that docs/pages.md describes, by path. The first path before a block of code names its file. */
function filesInGuide(): Map<string, string> {
  const files = new Map<string, string>()
  for (const [, text = '', code = ''] of readFileSync(`${root}docs/pages.md`, 'utf8').matchAll(/(.*?)^ *```ts\n(.*?)^ *```$/gms)) {
    // Blocks without imports are lines to add to a file of the project.
    if (code.includes('import ')) files.set(root + /`(\w+\/[\w/]+\.ts)`/.exec(text)?.[1], code)
  }
  return files
}

test('the code in docs/pages.md compiles', () => {
  const files = filesInGuide()
  const { options } = ts.parseJsonConfigFileContent(ts.readConfigFile(`${root}tsconfig.json`, ts.sys.readFile).config, ts.sys, root)
  const host = ts.createCompilerHost(options)
  const { fileExists, readFile, getSourceFile } = host
  // The folders don't exist yet.
  host.directoryExists = undefined
  host.fileExists = path => files.has(path) || fileExists(path)
  host.readFile = path => files.get(path) ?? readFile(path)
  host.getSourceFile = (path, version) => {
    const code = files.get(path)
    return code === undefined ? getSourceFile(path, version) : ts.createSourceFile(path, code, version)
  }
  const program = ts.createProgram(
    [...files.keys(), `${root}src/env.d.ts`],
    { ...options, incremental: false, tsBuildInfoFile: undefined },
    host
  )
  const errors = [...files.keys()].flatMap(path => {
    const file = program.getSourceFile(path)
    return [...program.getSyntacticDiagnostics(file), ...program.getSemanticDiagnostics(file)]
  })
  expect(ts.formatDiagnostics(errors, { ...host, getCurrentDirectory: () => root })).toBe('')
  expect(files.size).toBe(8)
})
