import { Capacitor } from '@capacitor/core'

/** Whether the page has plugins of the phone: in the installed app, and on Android in the pages that are embedded in it. */
export const hasPlugins = Capacitor.isNativePlatform()

/**
 * True in the installed app, false in a browser, and in the app's embedded pages: they must not share its stored values, and choose files
 * like pages in a browser. Pages don't need it: `src/runtime` has the same functions for phones and browsers.
 */
export const isNative = hasPlugins && parent === window

/** "ios", "android" or "web". */
export const platform = isNative ? Capacitor.getPlatform() : 'web'
