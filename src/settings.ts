/** Settings of the build, from environment variables; see the README. */
import { Capacitor } from '@capacitor/core'

const env = import.meta.env

/** The server that the login page proposes. In a browser, it is the one that the app comes from; on phones the user enters it. */
export const defaultServer: string = env.VITE_SERVER || (Capacitor.isNativePlatform() ? '' : location.origin)

/** Servers that get a request when a user logs out. */
export const BaseUrlList: string[] = (env.VITE_LOGOUT_SERVERS ?? '').split(' ').filter(Boolean)

/** The service that finds places and provides the weather, and its key. Without them, users type the names of places. */
export const mapServer: string = env.VITE_MAP_SERVER ?? ''
export const mapKey: string = env.VITE_MAP_KEY ?? ''

/** The project whose home page shows its safety and quality panels instead of the usual charts. */
export const panelProject: string = env.VITE_PANEL_PROJECT ?? '49c1c2cc-9672-4ec3-888f-751f19cf3e6a'

/** The page of the camera cloud that plays live pictures. Without it, only cameras with a URL of their own can be watched. */
export const livePlayer: string = env.VITE_LIVE_PLAYER ?? ''
