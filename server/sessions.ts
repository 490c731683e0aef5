/** Login and logout. Passwords and tokens are stored as hashes only. */
import { createHash, randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { now, timeText } from './clock'
import { throwHttpError } from './httpError'
import { loginInfo, type User, users } from './people'
import { type Row, table } from './rows'

interface Account extends Row {
  UserID: string
  Salt: string
  Hash: string
}
interface Session extends Row {
  UserID: string
  /** Where the user's phone takes pushed messages. */
  DeviceToken: string
  CreatedTime: string
  /** The day on which it was last used. */
  UsedDay?: string
}

/** By login name. */
const accounts = table<Account>('Account')
/** By the token's digest. */
const sessions = table<Session>('Session')

/**
 * Hashes passwords in the background, at most two at a time: hashing shares its threads with compression and file access,
 * which other users are waiting for.
 */
const hashing: Promise<unknown>[] = [Promise.resolve(), Promise.resolve()]
let turn = 0
function hash(password: string, salt: string): Promise<Buffer> {
  const queue = turn++ % hashing.length
  const result = (hashing[queue] as Promise<unknown>).then(() => promisify(scrypt)(password, salt, 32) as Promise<Buffer>)
  hashing[queue] = result.catch(() => undefined)
  return result
}
const digest = (token: string) => createHash('sha256').update(token).digest('hex')

export function addAccount(name: string, password: string, UserID: string): void {
  const Salt = randomBytes(16).toString('hex')
  accounts.insert('', { ID: name, UserID, Salt, Hash: scryptSync(password, Salt, 32).toString('hex') })
}

/** After this many wrong passwords in a row, an account rejects every password from the same address for a while, even the right one. */
const guesses = 10
const pause = 60_000
const missed = new Map<string, { times: number; last: number }>()

async function isRight(password: string, { ID, Salt, Hash }: Account, address: string): Promise<boolean> {
  const from = `${ID} ${address}`
  const { times = 0, last = 0 } = missed.get(from) ?? {}
  const recent = Date.now() - last < pause ? times : 0
  if (recent >= guesses) throwHttpError('密码错误次数过多，请一分钟后再试', 429)
  // Counted as wrong until the hash is known, so that parallel guesses don't get past the limit.
  missed.set(from, { times: recent + 1, last: Date.now() })
  const isSame = timingSafeEqual(await hash(password, Salt), Buffer.from(Hash, 'hex'))
  if (isSame) missed.delete(from)
  return isSame
}

/** Starts a session. Returns its token with the user's data; rejects when name or password are wrong. `address` is that of the client. */
export async function logIn(name: string, password: string, DeviceToken: string, address = '') {
  const account = accounts.find(name)
  const user = users.find(account?.UserID)
  if (!account || !user || !(await isRight(password, account, address))) return throwHttpError('姓名或密码错误')
  const Token = randomBytes(32).toString('base64url')
  sessions.insert('', { ID: digest(Token), UserID: user.ID, DeviceToken, CreatedTime: now() })
  users.update(user.ID, { LastLoginTime: now() })
  return { ...loginInfo(user), Token }
}

const today = () => now().slice(0, 10)
const lastDay = ({ UsedDay, CreatedTime }: Session) => UsedDay ?? CreatedTime.slice(0, 10)

/** Returns the user of a session, and notes once a day that it is in use. */
export function userOf(token: string): User | undefined {
  const session = sessions.find(digest(token))
  if (session && lastDay(session) !== today()) {
    try {
      sessions.update(session.ID, { UsedDay: today() })
    } catch (error) {
      // With a full disk, users can still read.
      console.error(error)
    }
  }
  return users.find(session?.UserID)
}

/** Sessions end after this time without use. Most users never log out. */
const LIFETIME = 90 * 86_400_000
export function removeOldSessions(): void {
  for (const [from, { last }] of missed) if (Date.now() - last > pause) missed.delete(from)
  const limit = timeText(Date.now() - LIFETIME)
  for (const session of sessions.all()) if (lastDay(session) < limit) sessions.remove(session.ID)
}

export function logOut(token: string): void {
  const session = sessions.find(digest(token))
  if (session) sessions.remove(session.ID)
}
