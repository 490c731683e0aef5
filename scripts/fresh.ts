/** Deletes the records and files of the local server, so that its next start creates new demo data. Fails if a server is using them. */
import { rmSync } from 'node:fs'
import { resolve } from 'node:path'
import { claim } from '../server/claim'
import { dataFile, filesFolder } from '../server/dataFile'

await claim(resolve(dataFile))
for (const path of [dataFile, `${dataFile}-wal`, `${dataFile}.lock`, filesFolder]) rmSync(path, { recursive: true, force: true })
