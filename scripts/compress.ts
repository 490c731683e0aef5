/** Compresses the files of the build once, so that the server doesn't do it for each request. */
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

const folder = process.env.DIST ?? 'dist'
const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 10 } }

for (const name of await readdir(folder, { recursive: true })) {
  if (!/\.(js|css|html|svg|json)$/.test(name)) continue
  const file = join(folder, name)
  const content = await readFile(file)
  await writeFile(`${file}.br`, await promisify(brotliCompress)(content, quality))
  await writeFile(`${file}.gz`, await promisify(gzip)(content))
}
