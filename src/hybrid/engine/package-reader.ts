import { PackageError } from './package'
import type { Answer, Job, Readers } from './package.worker'

export type Reader = <Kind extends keyof Readers>(kind: Kind, address: string, stem: string) => Promise<ReturnType<Readers[Kind]>>

/** Reads the files of packages in a worker, so that a large one never stops the page. The worker lives as long as the viewer. */
export function createReaders(closed: AbortSignal): (stopped: AbortSignal) => Reader {
  let worker: Worker | undefined
  closed.addEventListener('abort', () => worker?.terminate())

  function start(): Worker {
    const started = new Worker(new URL('./package.worker.ts', import.meta.url), { type: 'module' })
    started.addEventListener('error', () => {
      worker = undefined
    })
    return started
  }

  /** An answer that nobody waits for any more ends at a closed port. */
  return stopped => (kind, address, stem) =>
    new Promise((resolve, reject) => {
      stopped.throwIfAborted()
      worker ??= start()
      const { port1: port, port2: reply } = new MessageChannel()
      const fail = (error: unknown): void => {
        port.close()
        reject(error)
      }
      stopped.addEventListener('abort', () => fail(stopped.reason))
      worker.addEventListener('error', () => fail(new PackageError('The reader of packages does not start')))
      port.onmessage = ({ data }: MessageEvent<Answer>) => {
        port.close()
        if ('error' in data) reject(new PackageError(`${address} ${data.error}`))
        else resolve(data.result as ReturnType<Readers[typeof kind]>)
      }
      worker.postMessage({ kind, address, stem } satisfies Job, [reply])
    })
}
