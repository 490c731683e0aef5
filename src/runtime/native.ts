import { Capacitor } from '@capacitor/core'

/** True inside the installed app, false in a browser. Only this folder asks. */
export const isNative = Capacitor.isNativePlatform()

/** "ios", "android" or "web". */
export const platform = Capacitor.getPlatform()
