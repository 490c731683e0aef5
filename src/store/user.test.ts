import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { slot } from './slots'
import { useUser } from './user'

test('whoever logs in next finds no records of the last user in memory', () => {
  setActivePinia(createPinia())
  const list = slot('zj_project', 'SET_SIDESTATIONLIST', 'sideStationList')
  list.rows = [{ ID: '1' }]
  useUser().LogOut()
  expect(list.rows).toEqual([])
})
