/** Change events: a page emits them after a write, so that open lists and details update. */
import { getCurrentScope, onScopeDispose } from 'vue'

export type Change =
  | { kind: 'added' | 'edited'; entity: string; record: { ID: string } }
  | { kind: 'removed'; id: string }
  /** Records have changed their order or their levels. */
  | { kind: 'arranged'; entity: string }
  /** The record has changed on the server, such as the state of its approval: refetch it. */
  | { kind: 'stale'; id: string }

/** Returns the ID of the changed record, or `undefined` if the order of the records has changed. */
export function changedID(change: Change): string | undefined {
  if ('record' in change) return change.record.ID
  return 'id' in change ? change.id : undefined
}

/** Whether a stored record has changed, or what belongs to it. Pages that load parts of a record separately load them again then. */
export const hasChanged = (id: string, change: Change): boolean => change.kind !== 'removed' && changedID(change) === id

const hooks = new Set<(change: Change) => void>()

export const emitChange = (change: Change): void => {
  for (const hook of hooks) hook(change)
}

/** Registers a handler for change events. It is removed when the calling component is unmounted. */
export function onChange(hook: (change: Change) => void): void {
  hooks.add(hook)
  if (getCurrentScope()) onScopeDispose(() => hooks.delete(hook))
}
