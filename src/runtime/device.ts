/** Functions of the device: offline state, system bars, app version, vibration, clipboard, phone calls. */
import { App } from '@capacitor/app'
import { Clipboard } from '@capacitor/clipboard'
import { SystemBars, SystemBarsStyle } from '@capacitor/core'
import { Haptics } from '@capacitor/haptics'
import { Network } from '@capacitor/network'
import { SplashScreen } from '@capacitor/splash-screen'
import { ref } from 'vue'
import { isNative, platform } from './native'
import { handleBackKey } from './stack'

/** False while the phone is offline. */
export const online = ref(true)

/** Listens to the web view's own events: the phone's plugins aren't available to the page of the models, which is in a frame. */
export function watchNetwork(): void {
  for (const event of ['online', 'offline'])
    addEventListener(event, () => {
      online.value = navigator.onLine
    })
}

/** Starts listening to the network and the back key. Call it once, when the first page is rendered. */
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

/** Returns the height of a page's navigation bar in pixels, including the phone's status bar. */
export function navbarHeight(): number {
  const probe = document.body.appendChild(document.createElement('div'))
  probe.style.paddingTop = 'calc(var(--safe-top) + var(--bar))'
  const height = Number.parseFloat(getComputedStyle(probe).paddingTop) || 44
  probe.remove()
  return height
}

/**
 * Whether the page is visible behind the status bar and the navigation bar. Older web views of Android end there, and the background of
 * the bars follows the phone's dark mode.
 */
const isBehindBars = platform !== 'android' || Number(/Chrome\/(\d+)/.exec(navigator.userAgent)?.[1]) >= 140

/** Sets the colour of the icons in the phone's status bar and navigation bar. */
export const setSystemBars = (dark: boolean): void => {
  const style = dark ? SystemBarsStyle.Dark : SystemBarsStyle.Light
  if (isNative) void SystemBars.setStyle({ style: isBehindBars ? style : SystemBarsStyle.Default })
}

/** Returns the version of the installed app; in a browser, the version of the build. */
export const appVersion = async (): Promise<string> => (isNative ? (await App.getInfo()).version : __APP_VERSION__)

/** Vibrates briefly as feedback for a tap. */
export const vibrate = (): void => {
  if (platform === 'android') void Haptics.vibrate({ duration: 15 })
}

export async function copyText(text: string): Promise<void> {
  if (isNative || isSecureContext) return Clipboard.write({ string: text })
  // Browsers block the clipboard API for pages loaded over http, but copying a selection works.
  const field = document.body.appendChild(document.createElement('textarea'))
  field.value = text
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (!isCopied) throw new Error('The browser refused to copy')
}

/**
 * Returns the first phone number in a text such as "０５７１-88001234 转 801" or "办公室：88001234/13800001234", without its spaces. Some servers
 * send a number.
 */
export function findPhoneNumber(text: string | number): string | undefined {
  const numbers =
    String(text)
      .normalize('NFKC')
      .match(/[\d+*#][\d+*#\s().-]*/g) ?? []
  // Shorter ones are extensions, or count the contacts.
  return numbers.map(number => number.replace(/[^\d+*#]/g, '')).find(number => number.length >= 5)
}

/** Opens the phone's dialler with the first number in the text. Returns false if there is none. */
export function callPhone(text: string | number): boolean {
  const number = findPhoneNumber(text) ?? String(text).replace(/[^\d+*#]/g, '')
  if (number) location.href = `tel:${number}`
  return !!number
}

/** Opens the phone's mail app with a new message to the address. */
export const writeMail = (address: string): void => {
  location.href = `mailto:${encodeURIComponent(address)}`
}

/** False on iPhones, where apps can't close themselves. */
export const canQuit = platform !== 'ios'

/** Closes the app on Android. Returns false in a browser, which shows another page instead. */
export function quitApp(): boolean {
  if (platform === 'android') void App.exitApp()
  return isNative
}
