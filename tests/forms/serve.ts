import { fileURLToPath } from 'node:url'
import { type Served, serveBuilt } from '../built'

/** The page of all fields. `npx tsx tests/forms/serve.ts` serves it by hand. */
export const serveForms = (): Promise<Served> =>
  serveBuilt({ name: 'forms', publicDir: fileURLToPath(new URL('../../public', import.meta.url)) })

if (process.argv[1] === fileURLToPath(import.meta.url)) console.log((await serveForms()).url)
