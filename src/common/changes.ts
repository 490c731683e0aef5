/** Tells the lists and details that are open beneath a page what it has changed. */
import { getCurrentScope, onScopeDispose } from 'vue'

export type Change =
  | { kind: 'added' | 'edited'; entity: string; record: { ID: string } }
  | { kind: 'removed'; id: string }
  /** Records have changed their order or their levels. */
  | { kind: 'arranged'; entity: string }
  /** Something about the record has changed at the server: its approval, its archive. */
  | { kind: 'stale'; id: string }

/** The record that a change is about, if it is about one. */
export const changedID = (change: Change): string | undefined =>
  'record' in change ? change.record.ID : 'id' in change ? change.id : undefined

const hooks = new Set<(change: Change) => void>()

export const emitChange = (change: Change): void => {
  for (const hook of hooks) hook(change)
}

/** For as long as the calling component lives. */
export function onChange(hook: (change: Change) => void): void {
  hooks.add(hook)
  if (getCurrentScope()) onScopeDispose(() => hooks.delete(hook))
}
