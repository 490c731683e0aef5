/** A global value of the page in a frame. Pages of other servers allow no access. */
export function readFrom(page: Window, name: string): unknown {
  try {
    return Reflect.get(page, name)
  } catch {
    return undefined
  }
}

/** The same of a page that may still be loading; nothing where it never comes. */
export async function waitFor(page: Window, name: string, patience = 60_000): Promise<unknown> {
  const end = Date.now() + patience
  while (Date.now() < end && !page.closed) {
    const found = readFrom(page, name)
    if (found) return found
    await new Promise(done => setTimeout(done, 200))
  }
}
