/** Tells the lists and details that are open beneath a page what it has changed. */
import { getCurrentScope, onScopeDispose } from 'vue'

export type Change =
  | { kind: 'added' | 'edited'; entity: string; record: { ID: string } }
  | { kind: 'removed'; id: string }
  /** Something about the record has changed at the server: its approval, its archive. */
  | { kind: 'stale'; id: string }

const hooks = new Set<(change: Change) => void>()

export const tellChange = (change: Change): void => {
  for (const hook of hooks) hook(change)
}

/** For as long as the calling component lives. */
export function onChange(hook: (change: Change) => void): void {
  hooks.add(hook)
  if (getCurrentScope()) onScopeDispose(() => hooks.delete(hook))
}
