/**
 * The session's token and the account's password, in the phone's protected store.
 * A browser has no such store: there the token is kept like other values, and the password not at all.
 */
import { SecureStorage } from '@aparajita/capacitor-secure-storage'
import { isNative } from './native'
import { persistedRef } from './storage'

const names = ['storage_Token', 'password'] as const
type Name = (typeof names)[number]

const secrets = new Map<Name, string>()
const webToken = persistedRef('storage_Token', '')

/** Once, before anything asks. A restored backup or a new screen lock makes the store unreadable: then nobody is logged in. */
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
