/** Uploads through the phone, whose HTTP layer receives each file as a text, and garbles Chinese names (@capacitor/android up to 9.1). */
import { removeFromCache, writeToCache } from './files'
import { phonePath } from './media'
import { hasPlugins } from './native'

const suffixOf = (name: string): string => /\.\w{1,10}$/.exec(name)?.[0] ?? ''

/** Returns a form with the file. On a phone, its name goes into the query of the request instead. */
export function fileForm(file: Blob, name = file instanceof File ? file.name : 'blob'): { body: FormData; query?: { filename: string } } {
  const body = new FormData()
  body.append('file', file, hasPlugins ? `file${suffixOf(name)}` : name)
  return hasPlugins ? { body, query: { filename: name } } : { body }
}

/** In bytes. From some 20 MB on, an old phone runs out of memory, and such an upload never ends. */
const largestText = 8_000_000

/** Whether the file is uploaded from the phone's storage, where it may have to be written first. */
export const isSentFromStorage = (file: Blob): boolean =>
  hasPlugins && (file.size > largestText || (file.type.startsWith('video/') && phonePath(file) !== undefined))

let count = 0
/** Calls `upload` with the path of the file on the phone. A file that isn't stored there is written to the cache until then. */
export async function fromStorage<T>(file: Blob, upload: (path: string) => Promise<T>): Promise<T> {
  const stored = phonePath(file)
  if (stored) return upload(stored)
  const copy = `upload-${Date.now()}-${++count}${suffixOf(file instanceof File ? file.name : '')}`
  try {
    return await upload(await writeToCache(copy, file))
  } finally {
    void removeFromCache(copy).catch(() => undefined)
  }
}
