/**
 * The push token of this phone, from Apple's or Google's service. Browsers and phones without such a service have none, and receive no
 * pushed messages.
 */
import { PushNotifications } from '@capacitor/push-notifications'
import { isNative, platform } from './native'

/** Calls `onIdentity` with the push token when the phone has received one, which can take a while. */
export async function onPushIdentity(onIdentity: (id: string) => void): Promise<void> {
  // On Android, registering without the configuration ends the app. Nothing can catch that.
  if (!isNative || !__PUSH_PLATFORMS__.includes(platform)) return
  try {
    await PushNotifications.addListener('registration', ({ value }) => onIdentity(value))
    const { receive } = await PushNotifications.requestPermissions()
    if (receive === 'granted') await PushNotifications.register()
  } catch (error) {
    console.warn('No push service on this phone', error)
  }
}
