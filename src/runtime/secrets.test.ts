/*
 * Checks that the token is empty after a failed read of the secure storage, and can be set again.
 */
import { expect, test, vi } from 'vitest'

/**
 * `vi.mock` runs before the imports, so its factory needs a hoisted object.
 */
const store = vi.hoisted(() => ({ get: vi.fn(), set: vi.fn(async () => {}) }))
vi.mock('@aparajita/capacitor-secure-storage', () => ({ SecureStorage: store }))
vi.mock('./native', () => ({ native: true, platform: 'android' }))

test('a protected store that cannot be read, as after a new screen lock, means that nobody is logged in', async () => {
  store.get.mockRejectedValue(new Error('An OS error occurred (UnrecoverableKeyException)'))
  const { loadSecrets, token } = await import('./secrets')
  await loadSecrets()
  expect(token.get()).toBe('')
  token.set('new')
  expect(token.get()).toBe('new')
})
