/*
 * Applies the persisted theme to the document and the system bars. `switchTheme` only writes the
 * persisted value; the effect reacts to it, and also runs once when the store is first used.
 */
import { defineStore } from 'pinia'
import { computed, watchEffect } from 'vue'
import { setSystemBars } from '@/runtime/device'
import * as keys from './keys'

/** The colour theme: '' is light, 'dark' is dark. */
export const useThemes = defineStore('themes', () => {
  const theme = computed(() => keys.theme.value)
  watchEffect(() => {
    document.documentElement.dataset.theme = theme.value
    setSystemBars(theme.value === 'dark')
  })
  function switchTheme(name: keys.Theme): void {
    keys.theme.value = name
  }
  return { theme, switchTheme }
})
