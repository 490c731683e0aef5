import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path/posix'
import { expect, test } from 'vitest'

test("folders of `src` import only from those above them in the README's table", () => {
  const rows = readFileSync('README.md', 'utf8').match(/^\| `src\/.*?`(?= +\|)/gm) ?? []
  const order = rows.map(row => Array.from(row.matchAll(/src\/(\w+)/g), ([, name]) => name))
  /** Returns the row for a path such as "api/crud.ts". Files that the table doesn't list, such as main.ts, come last. */
  const rowOf = (path: string): number => {
    const row = order.findIndex(names => names.includes(path.split(/[/.]/)[0]))
    return row < 0 ? order.length : row
  }

  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => /(?<!\.test)\.(ts|vue)$/.test(file))
  const breaches = files.flatMap(file => {
    // All strings that are paths: also those of dynamic imports, globs and workers
    const paths = readFileSync(join('src', file), 'utf8').matchAll(/['"`](@|\/src|\.\.?)\/([\w./-]+)/g)
    return Array.from(paths, ([, root = '', path = '']) => (root.startsWith('.') ? join(dirname(file), root, path) : path))
      .filter(path => rowOf(path) > rowOf(file))
      .map(path => `src/${file} imports src/${path}`)
  })
  expect(files.length).toBeGreaterThan(500)
  expect(breaches).toEqual([])
})
