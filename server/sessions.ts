/** Logging in and out. Neither a password nor a token is kept, only what proves them. */
import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import { now } from './clock'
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
}

/** By login name. */
const accounts = table<Account>('Account')
/** By the token's digest. */
const sessions = table<Session>('Session')

const hash = (password: string, salt: string) => scryptSync(password, salt, 32)
const digest = (token: string) => createHash('sha256').update(token).digest('hex')

export function addAccount(name: string, password: string, UserID: string): void {
  const Salt = randomBytes(16).toString('hex')
  accounts.insert('', { ID: name, UserID, Salt, Hash: hash(password, Salt).toString('hex') })
}

/** After so many wrong passwords in a row an account takes none for a while, not even the right one. */
const guesses = 10
const pause = 60_000
const missed = new Map<string, { times: number; last: number }>()

function isRight(password: string, { ID, Salt, Hash }: Account): boolean {
  const { times = 0, last = 0 } = missed.get(ID) ?? {}
  const isPaused = Date.now() - last < pause
  if (isPaused && times >= guesses) throwHttpError('密码错误次数过多，请一分钟后再试', 429)
  const isSame = timingSafeEqual(hash(password, Salt), Buffer.from(Hash, 'hex'))
  if (isSame) missed.delete(ID)
  else missed.set(ID, { times: isPaused ? times + 1 : 1, last: Date.now() })
  return isSame
}

/** The new session's token, and whose it is. */
export function logIn(name: string, password: string, DeviceToken: string) {
  const account = accounts.find(name)
  const user = users.find(account?.UserID)
  if (!account || !user || !isRight(password, account)) return throwHttpError('用户名或密码错误')
  const Token = randomBytes(32).toString('base64url')
  sessions.insert('', { ID: digest(Token), UserID: user.ID, DeviceToken, CreatedTime: now() })
  users.update(user.ID, { LastLoginTime: now() })
  return { ...loginInfo(user), Token }
}

export const userOf = (token: string): User | undefined => users.find(sessions.find(digest(token))?.UserID)

export function logOut(token: string): void {
  const session = sessions.find(digest(token))
  if (session) sessions.remove(session.ID)
}
