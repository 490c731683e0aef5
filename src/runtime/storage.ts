/**
 * Persisted values by key. Reading is synchronous and reactive, because all values are loaded into memory at the start. Each key is
 * declared once, with its initial value and its lifetime.
 */
import { Preferences } from '@capacitor/preferences'
import { type ShallowRef, shallowRef } from 'vue'
import { showMessage } from './dialogs'
import { isNative } from './native'

/**
 * The lifetime of a value: as long as the app is installed, until logout, or until another project (in office mode: another organisation)
 * is opened. "visit" is like "login", but in a browser it ends with its tab, and no other tab knows it.
 */
type Life = 'device' | 'login' | 'project' | 'visit'

export interface Stored<T> {
  /** Assign a new value to change it: changes inside an object aren't stored. */
  value: T
  remove(): void
  /** Overrides the value in memory only. The persisted value doesn't change. */
  override(value: T): void
}

const mirror = new Map<string, string>()
const declared = new Map<string, { life: Life; remove(): void }>()

/** Loads all persisted values. Call it once, before anything reads one. */
export async function loadStorage(): Promise<void> {
  if (!isNative) return
  const { keys } = await Preferences.keys()
  const texts = await Promise.all(keys.map(key => Preferences.get({ key })))
  for (const [i, key] of keys.entries()) mirror.set(key, texts[i]?.value ?? '')
}

/** Whether the user has logged out in another tab of the browser. From then on, this one stores nothing. */
let isEnded = false

interface Store {
  read(key: string): string | undefined
  write(key: string, text: string): void
  remove(key: string): void
  keys(): string[]
}

const phoneStore: Store = {
  read: key => mirror.get(key),
  write(key, text) {
    mirror.set(key, text)
    void Preferences.set({ key, value: text })
  },
  remove(key) {
    mirror.delete(key)
    void Preferences.remove({ key })
  },
  keys: () => [...mirror.keys()]
}

/** If the browser's storage is full or blocked, values are only kept in memory. */
function browserStore(name: 'localStorage' | 'sessionStorage'): Store {
  const warn = (reason: string) => showMessage({ text: `${reason}，关闭后需重新登录`, duration: 3000 })
  try {
    const store = window[name]
    return {
      read: key => store.getItem(key) ?? undefined,
      write(key, text) {
        if (isEnded) return
        try {
          store.setItem(key, text)
        } catch {
          store.removeItem(key)
          warn('浏览器存储空间已满')
        }
      },
      remove: key => store.removeItem(key),
      keys: () => Object.keys(store)
    }
  } catch {
    const values = new Map<string, string>()
    return {
      read: key => values.get(key),
      write(key, text) {
        if (!values.size) warn('浏览器禁止存储数据')
        values.set(key, text)
      },
      remove: key => void values.delete(key),
      keys: () => [...values.keys()]
    }
  }
}

const device = isNative ? phoneStore : browserStore('localStorage')
/** Ends with the browser's tab. */
const visit = isNative ? phoneStore : browserStore('sessionStorage')

/** Values of one tab. What it writes is also the start of the next new tab. */
const tab: Store = isNative
  ? phoneStore
  : {
      read: visit.read,
      write(key, text) {
        visit.write(key, text)
        device.write(key, text)
      },
      remove(key) {
        visit.remove(key)
        device.remove(key)
      },
      keys: visit.keys
    }

/** Marks a tab that has values of its own. Each logout changes the mark, so that no tab keeps the values of an earlier user. */
const mark = 'tab'
const currentMark = () => device.read(mark) ?? 'begun'
/** Whether the user has opened this tab just now: it isn't a reloaded one. */
export const isNewTab = !isNative && visit.read(mark) !== currentMark()
if (isNewTab) {
  for (const key of visit.keys()) visit.remove(key)
  visit.write(mark, currentMark())
}
function endWithLogin({ key, storageArea }: StorageEvent): void {
  // Embedded pages also report what they write to the storage of this tab.
  if (key !== mark || storageArea !== localStorage || isEnded) return
  isEnded = true
  location.reload()
}
if (!isNative) globalThis.window?.addEventListener('storage', endWithLogin)

const typeOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value)

/** Returns the initial value if the text has another type or can't be parsed: an older version of the app may have written it. */
function parse<T>(text: string | undefined, start: T): T {
  if (text === undefined) return start
  try {
    const value = JSON.parse(text) ?? start
    return start === undefined || typeOf(value) === typeOf(start) ? value : start
  } catch {
    return start
  }
}

/** A value that all tabs of the browser share, unless it ends with a visit. */
export const persistedRef = <T>(key: string, start: T, life: Exclude<Life, 'project'> = 'login'): Stored<T> =>
  declare(key, start, life, life === 'visit' ? visit : device)

/** A value of this tab: another one may have another project open. A new tab starts with the latest value of any tab. */
export function tabRef<T>(key: string, start: T, life: Life = 'login'): Stored<T> {
  const latest = isNewTab ? device.read(key) : undefined
  if (latest !== undefined) visit.write(key, latest)
  return declare(key, start, life, tab)
}

function declare<T>(key: string, start: T, life: Life, store: Store): Stored<T> {
  let mirrored: ShallowRef<T> | undefined
  const ref = () => {
    mirrored ??= shallowRef(parse(store.read(key), start))
    return mirrored
  }
  const value: Stored<T> = {
    get value() {
      return ref().value
    },
    set value(next) {
      ref().value = next
      if (next === undefined) store.remove(key)
      else store.write(key, JSON.stringify(next))
    },
    remove() {
      ref().value = start
      store.remove(key)
    },
    override(next) {
      ref().value = next
    }
  }
  declared.set(key, { life, remove: value.remove })
  return value
}

/** Removes the values whose lifetime ends. At logout also undeclared keys, which are leftovers of older versions. */
export function endLife(end: 'login' | 'project'): void {
  const isOver = (life: Life) => life === 'project' || (end === 'login' && life !== 'device')
  for (const { life, remove } of declared.values()) if (isOver(life)) remove()
  if (end !== 'login') return
  for (const key of device.keys()) if (!declared.has(key)) device.remove(key)
  if (isNative) return
  device.write(mark, String(Date.now()))
  visit.write(mark, currentMark())
}

/** Removes all persisted values. */
export function clearStorage(): void {
  for (const { remove } of declared.values()) remove()
  for (const key of device.keys()) device.remove(key)
}
