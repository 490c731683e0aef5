/** Lists the pages that the app knows by name but that have no file yet. */
import { existsSync } from 'node:fs'
import { routes } from '../src/pages/routes.ts'

const missing = routes.filter(path => !['.vue', '.ts'].some(ending => existsSync(new URL(`../src${path}${ending}`, import.meta.url))))

for (const path of missing) console.log(path)
console.log(`${routes.length - missing.length} of ${routes.length} pages are there`)
