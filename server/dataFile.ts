/** Where the records and files of the local server are stored. */
import { dirname, join } from 'node:path'

export const dataFile = process.env.DB_FILE ?? 'data/site.db'
export const filesFolder = join(dirname(dataFile), 'files')
