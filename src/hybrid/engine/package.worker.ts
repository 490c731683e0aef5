/*
 * Fetches and parses one file per message away from the main thread, then answers on the port that
 * came with the message. A failed download or parse is answered as an error text, so the sender
 * isn't left waiting.
 */
import { fetchFile, readCloudList, readList } from './package'
import { readCloud } from './package-cloud'
import { readMesh } from './package-mesh'

/** The parser for each kind of file. It gets the file and the name of its entries. */
const readers = {
  list: readList,
  mesh: (file: Uint8Array, stem: string) => readMesh(file, stem, false),
  texturedMesh: (file: Uint8Array, stem: string) => readMesh(file, stem, true),
  cloudList: readCloudList,
  cloud: readCloud
}

export type Readers = typeof readers
export interface Job {
  kind: keyof Readers
  address: string
  stem: string
}
export type Answer = { result: Awaited<ReturnType<Readers[keyof Readers]>> } | { error: string }

self.onmessage = async ({ data: { kind, address, stem }, ports: [reply] }: MessageEvent<Job>) => {
  try {
    const result = await readers[kind](await fetchFile(address), stem)
    // Typed arrays directly in the result are moved rather than copied. Two of them must not share
    // a buffer, because a duplicate in the transfer list throws.
    const buffers = Object.values(result).flatMap(value => (ArrayBuffer.isView(value) ? [value.buffer] : []))
    reply?.postMessage({ result } satisfies Answer, buffers)
  } catch (error) {
    reply?.postMessage({ error: error instanceof Error ? error.message : String(error) } satisfies Answer)
  }
}
