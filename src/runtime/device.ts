/** The phone itself: its screen, its version of the app, its network, and what it can do at a tap. */
import { App } from '@capacitor/app'
import { Clipboard } from '@capacitor/clipboard'
import { Haptics } from '@capacitor/haptics'
import { Network } from '@capacitor/network'
import { SplashScreen } from '@capacitor/splash-screen'
import { StatusBar, Style } from '@capacitor/status-bar'
import { ref } from 'vue'
import { isNative, platform } from './native'
import { handleBackKey } from './stack'

export { platform }

/** False while the phone has no connection. */
export const online = ref(true)

/** Once, after the first page stands. */
export async function startDevice(): Promise<void> {
  void Network.addListener('networkStatusChange', ({ connected }) => {
    online.value = connected
  })
  online.value = (await Network.getStatus()).connected
  if (!isNative) return
  // Android's back key; on iPhones, a swipe from the left edge (ios/App/App/AppViewController.swift)
  void App.addListener('backButton', handleBackKey)
  await SplashScreen.hide()
}

/** How much a page's own bar covers, with the phone's status bar above it. */
export function navbarHeight(): number {
  const probe = document.body.appendChild(document.createElement('div'))
  probe.style.paddingTop = 'env(safe-area-inset-top, 0px)'
  const height = Number.parseFloat(getComputedStyle(probe).paddingTop) || 0
  probe.remove()
  return 44 + height
}

/** Lets the phone's own clock and signs stand out from the page below them. */
export const setStatusBar = (dark: boolean): void => {
  if (isNative) void StatusBar.setStyle({ style: dark ? Style.Dark : Style.Light })
}

/** The version of the installed app; a browser shows the one it was built from. */
export const appVersion = async (): Promise<string> => (isNative ? (await App.getInfo()).version : __APP_VERSION__)

/** A short buzz under a tap, where the phone's own apps give one too. */
export const vibrate = (): void => {
  if (platform === 'android') void Haptics.vibrate({ duration: 15 })
}

export async function copyText(text: string): Promise<void> {
  if (isNative || isSecureContext) return Clipboard.write({ string: text })
  // Browsers have no clipboard for pages that came over plain http, but copy what is selected.
  const field = document.body.appendChild(document.createElement('textarea'))
  field.value = text
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (!isCopied) throw new Error('The browser refused to copy')
}

/** Hands the number to the phone's own dialler. */
export const callPhone = (number: string): void => {
  location.href = `tel:${number.replace(/[^\d+*#]/g, '')}`
}

/** Closes the app, and tells whether that is possible: only Android lets an app do so. */
export function quitApp(): boolean {
  if (platform === 'android') void App.exitApp()
  return platform === 'android'
}
