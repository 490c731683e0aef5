/**
 * Stores the session token and the password in the phone's secure storage. Browsers have none: there the token is stored like other
 * values, and the password isn't stored.
 */
import { SecureStorage } from '@aparajita/capacitor-secure-storage'
import { isNative } from './native'
import { persistedRef } from './storage'

const names = ['storage_Token', 'password'] as const
type Name = (typeof names)[number]

const secrets = new Map<Name, string>()
const webToken = persistedRef('storage_Token', '')

/**
 * Reads the secure storage. Call it once at the start. After a restored backup or a new screen lock the storage is unreadable, and the
 * user must log in again.
 */
export async function loadSecrets(): Promise<void> {
  if (!isNative) return
  for (const name of names) {
    const value = await SecureStorage.get(name).catch(() => undefined)
    if (typeof value === 'string') secrets.set(name, value)
  }
}

const secret = (name: Name) => ({
  get: () => secrets.get(name) ?? '',
  set(value: string) {
    if (value) secrets.set(name, value)
    else secrets.delete(name)
    void (value ? SecureStorage.set(name, value) : SecureStorage.remove(name))
  }
})

export const token = isNative
  ? secret('storage_Token')
  : {
      get: () => webToken.value,
      set(value: string) {
        if (value) webToken.value = value
        else webToken.remove()
      }
    }

export const password = isNative ? secret('password') : { get: () => '', set: () => {} }
