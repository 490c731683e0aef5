/*
 * Fills a shared list, logs out and expects the list to be empty.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { defineSharedList } from './sharedLists'
import { useUser } from './user'

test('after a logout, no records of the user are left in memory', () => {
  // Both the list and `useUser` need an active pinia.
  setActivePinia(createPinia())
  const list = defineSharedList('zj_project', 'SET_SIDESTATIONLIST', 'sideStationList')
  list.rows = [{ ID: '1' }]
  useUser().LogOut()
  expect(list.rows).toEqual([])
})
