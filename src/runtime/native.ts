import { Capacitor } from '@capacitor/core'

/**
 * True in the installed app, false in a browser, and in the app's embedded pages: they must not share its stored values, and choose files
 * like pages in a browser. Only `src/runtime` may depend on it.
 */
export const isNative = Capacitor.isNativePlatform() && parent === window

/** "ios", "android" or "web". */
export const platform = isNative ? Capacitor.getPlatform() : 'web'
