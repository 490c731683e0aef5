/**
 * The identity under which the server can reach this phone.
 * It comes from the system's own service; phones without one, and browsers, have none and receive no pushes.
 */
import { PushNotifications } from '@capacitor/push-notifications'
import { isNative } from './native'

/** Tells the identity as soon as there is one, however late. */
export async function onPushIdentity(onIdentity: (id: string) => void): Promise<void> {
  if (!isNative) return
  try {
    await PushNotifications.addListener('registration', ({ value }) => onIdentity(value))
    const { receive } = await PushNotifications.requestPermissions()
    if (receive === 'granted') await PushNotifications.register()
  } catch (error) {
    console.warn('No push service on this phone', error)
  }
}
