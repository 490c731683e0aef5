import { DefaultLoadingManager } from 'three'
import { PackageError } from './archive'
import type { Answer, Job, Readers } from './package.worker'

export type Reader = <Kind extends keyof Readers>(kind: Kind, address: string, stem: string) => Promise<Awaited<ReturnType<Readers[Kind]>>>

/** Milliseconds until an idle worker is terminated, which frees its memory. The next package can use it before that. */
const REST = 5000

/** Reads the files of packages in a worker, so that a large file doesn't block the page. */
export function createReaders(closed: AbortSignal): (stopped: AbortSignal) => Reader {
  let worker: Worker | undefined
  let resting = 0

  const stop = (): void => {
    clearTimeout(resting)
    worker?.terminate()
    worker = undefined
  }
  closed.addEventListener('abort', stop)

  function wake(): Worker {
    clearTimeout(resting)
    worker ??= new Worker(new URL('./package.worker.ts', import.meta.url), { type: 'module' })
    return worker
  }
  const rest = (): void => {
    if (!closed.aborted) resting = window.setTimeout(stop, REST)
  }
  // Start the worker while the page still waits for WebGL and for its list of models.
  wake()
  rest()

  return stopped => (kind, address, stem) =>
    new Promise((resolve, reject) => {
      stopped.throwIfAborted()
      const { port1: port, port2: reply } = new MessageChannel()
      const over = new AbortController()
      /** Ignores a later response by closing the port. */
      const end = (): void => {
        over.abort()
        port.close()
        rest()
      }
      const fail = (error: unknown): void => {
        end()
        reject(error)
      }
      stopped.addEventListener(
        'abort',
        () => {
          // Otherwise, the download would continue and slow down the next package.
          stop()
          fail(stopped.reason)
        },
        { signal: over.signal }
      )
      port.onmessage = ({ data }: MessageEvent<Answer>) => {
        if ('error' in data) return fail(new PackageError(`${address} ${data.error}`))
        end()
        resolve(data.result as Awaited<ReturnType<Readers[typeof kind]>>)
      }

      const awake = wake()
      awake.addEventListener(
        'error',
        () => {
          stop()
          fail(new PackageError('The reader of packages does not start'))
        },
        { signal: over.signal }
      )
      awake.postMessage({ kind, address: DefaultLoadingManager.resolveURL(address), stem } satisfies Job, [reply])
    })
}
