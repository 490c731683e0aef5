/**
 * The revisions of the records that the client's pages have received. A deletion names the one that its user has seen, so that the server
 * rejects it if another user has changed the record since.
 */
import type { Revised } from '@/utils/request'
import { rememberRevised } from '@/utils/request/revisions'
import { isGuid } from '@/utils/where'

const received = new Map<string, Revised>()

/** Returns the ID of the record that a URL names. */
export const idIn = (url: string): string => url.split(/[/?]/).findLast(isGuid)?.toLowerCase() ?? ''

/** Returns the record that a URL names, as the pages have received it last. */
export const receivedAt = (url: string): Revised => received.get(idIn(url)) ?? {}

/** Stores the revisions in a response. A write changes the record `written`, even if its response has no revision. */
export function receive(response: unknown, written?: string): void {
  if (written) received.delete(written.toLowerCase())
  rememberRevised(response, received)
}
