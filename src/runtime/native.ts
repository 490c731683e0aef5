import { Capacitor } from '@capacitor/core'

/** True in the installed app, false in a browser. Only `src/runtime` may depend on it. */
export const isNative = Capacitor.isNativePlatform()

/** "ios", "android" or "web". */
export const platform = Capacitor.getPlatform()
