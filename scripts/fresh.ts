/** Deletes the records and files of the local server, so that its next start creates new demo data. Fails if a server is using them. */
import { mkdirSync, rmSync } from 'node:fs'
import { claim } from '../server/claim'
import { dataFile, filesFolder } from '../server/dataFile'

// Missing before the first start
mkdirSync(filesFolder, { recursive: true })
const file = await claim(dataFile).catch(({ message }: Error) => {
  console.error(message)
  process.exit(1)
})
for (const path of [file, `${file}-wal`, `${file}.lock`, filesFolder]) rmSync(path, { recursive: true, force: true })
