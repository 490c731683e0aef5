/** Communicates with pages in frames. */
import { download, toAttachment } from '@/components/files/attachments'
import { showError } from '@/runtime/dialogs'
import { saveFile } from '@/runtime/files'
import { handlePageRequests } from '@/runtime/webview'
import { session } from './host'

/** Answers the session requests of a page until the returned function is called. */
export const serve = (page: () => Window | null | undefined, leave: () => void): (() => void) =>
  handlePageRequests(page, {
    session: () => session,
    leave,
    open: file => void download(toAttachment(file as object)),
    save: file => void saveFile(file),
    expired: showError
  })

/** Reads a global value of a page in a frame. Returns `undefined` if the page has another origin. */
export function readFrom(page: Window, name: string): unknown {
  try {
    return Reflect.get(page, name)
  } catch {
    return undefined
  }
}

/** Waits for a global value of a page that may still be loading. Resolves to `undefined` after a timeout. */
export async function waitFor(page: Window, name: string, patience = 60_000): Promise<unknown> {
  const end = Date.now() + patience
  while (Date.now() < end && !page.closed) {
    const found = readFrom(page, name)
    if (found) return found
    await new Promise(done => setTimeout(done, 200))
  }
}
