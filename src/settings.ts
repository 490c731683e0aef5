/** Settings at build time; see the README. */
import { isNative } from './runtime/native'

const env = import.meta.env

/** The server that the login page proposes: a browser is served by it, a phone has to be told. */
export const defaultServer: string = env.VITE_SERVER || (isNative ? '' : location.origin)

/** Servers that want to be told when somebody logs out, joined by blanks. */
export const BaseUrlList: string[] = (env.VITE_LOGOUT_SERVERS ?? '').split(' ').filter(Boolean)

/** The map service that finds places and tells the weather, and its key. Without them places are named by hand. */
export const mapServer: string = env.VITE_MAP_SERVER ?? ''
export const mapKey: string = env.VITE_MAP_KEY ?? ''

/** The project whose home page shows its safety and quality panels in place of the usual charts. */
export const panelProject: string = env.VITE_PANEL_PROJECT ?? '49c1c2cc-9672-4ec3-888f-751f19cf3e6a'

/** The camera cloud's own page that plays a camera live. Without it only cameras with addresses of their own can be watched. */
export const livePlayer: string = env.VITE_LIVE_PLAYER ?? ''
