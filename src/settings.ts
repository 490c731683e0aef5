/** What an organisation sets when it builds the app; see the README. */
const env = import.meta.env

/** The server that the login page proposes: a browser is served by it, a phone has to be told. */
export const defaultServer: string = env.VITE_SERVER || (location.protocol.startsWith('http') && !env.VITE_NATIVE ? location.origin : '')

/** Servers that want to be told when somebody logs out, joined by blanks. */
export const BaseUrlList: string[] = (env.VITE_LOGOUT_SERVERS ?? '').split(' ').filter(Boolean)
