import { fileURLToPath } from 'node:url'
import { type Served, serveBuilt } from '../built'

/** Serves the page with all field types. `npx tsx tests/forms/serve.ts` does so for developers. */
export const serveForms = (): Promise<Served> =>
  serveBuilt({ name: 'forms', publicDir: fileURLToPath(new URL('../../public', import.meta.url)) })

if (process.argv[1] === fileURLToPath(import.meta.url)) console.log((await serveForms()).url)
