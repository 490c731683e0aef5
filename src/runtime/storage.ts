/**
 * Values that outlive the app, by key. Reads are immediate and reactive: what the phone holds is mirrored at start.
 * Each key is declared once, with its start value and how long it lives.
 */
import { Preferences } from '@capacitor/preferences'
import { type ShallowRef, shallowRef } from 'vue'
import { showMessage } from './dialogs'
import { isNative } from './native'

/**
 * How long a value stays: as long as the app is installed, until logout, or until another project is opened. "visit" is like
 * "login", but in a browser each tab has a value of its own, which ends with the tab.
 */
type Life = 'device' | 'login' | 'project' | 'visit'

export interface Stored<T> {
  /** Replace it, never change it in place: only a new value is written. */
  value: T
  remove(): void
  /** Sets the value for this page alone: the phone keeps the one that it has. */
  lend(value: T): void
}

const mirror = new Map<string, string>()
const declared = new Map<string, { life: Life; remove(): void }>()

/** Reads what the phone holds. Once, before anything asks for a value. */
export async function loadStorage(): Promise<void> {
  if (!isNative) return
  const { keys } = await Preferences.keys()
  const texts = await Promise.all(keys.map(key => Preferences.get({ key })))
  for (const [i, key] of keys.entries()) mirror.set(key, texts[i]?.value ?? '')
}

const ofTab = new Set<string>()
/** In a browser. */
const storageOf = (key: string): Storage => (ofTab.has(key) ? sessionStorage : localStorage)

/** A full browser goes on with what it has in memory, until it is closed. */
function keep(key: string, text: string): void {
  try {
    storageOf(key).setItem(key, text)
  } catch {
    storageOf(key).removeItem(key)
    showMessage({ text: '浏览器存储空间已满，关闭后需重新登录', duration: 3000 })
  }
}

const device = {
  read: (key: string) => (isNative ? mirror.get(key) : storageOf(key).getItem(key)) ?? undefined,
  write(key: string, text: string) {
    if (!isNative) return keep(key, text)
    mirror.set(key, text)
    void Preferences.set({ key, value: text })
  },
  remove(key: string) {
    if (!isNative) return storageOf(key).removeItem(key)
    mirror.delete(key)
    void Preferences.remove({ key })
  },
  keys: () => (isNative ? [...mirror.keys()] : Object.keys(localStorage))
}

/** A value that does not parse counts as absent: an older version of the app may have written it. */
function parse<T>(text: string | undefined, start: T): T {
  if (text === undefined) return start
  try {
    return JSON.parse(text)
  } catch {
    return start
  }
}

export function persistedRef<T>(key: string, start: T, life: Life = 'login'): Stored<T> {
  if (life === 'visit') ofTab.add(key)
  let mirrored: ShallowRef<T> | undefined
  const ref = () => {
    mirrored ??= shallowRef(parse(device.read(key), start))
    return mirrored
  }
  const value: Stored<T> = {
    get value() {
      return ref().value
    },
    set value(next) {
      ref().value = next
      if (next === undefined) device.remove(key)
      else device.write(key, JSON.stringify(next))
    },
    remove() {
      ref().value = start
      device.remove(key)
    },
    lend(next) {
      ref().value = next
    }
  }
  declared.set(key, { life, remove: value.remove })
  return value
}

/** Removes what ends with the login, or with the project. Keys that nobody declared are leftovers of a login. */
export function endLife(end: 'login' | 'project'): void {
  const isOver = (life: Life) => life === 'project' || (end === 'login' && life !== 'device')
  for (const { life, remove } of declared.values()) if (isOver(life)) remove()
  if (end === 'login') for (const key of device.keys()) if (!declared.has(key)) device.remove(key)
}

/** Forgets everything that the phone holds for the app. */
export function clearStorage(): void {
  for (const { remove } of declared.values()) remove()
  for (const key of device.keys()) device.remove(key)
}
