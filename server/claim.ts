/** Locks the data file. If two processes used the same file, each would overwrite the other's records. */
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { realpathSync, rmSync, statSync } from 'node:fs'
import { connect, createServer, type Server } from 'node:net'
import { basename, dirname, join } from 'node:path'
import { setTimeout } from 'node:timers/promises'

/** The files that this process has locked. Global, because the development server reloads this module. */
const memory = globalThis as { claimedFiles?: Set<string> }
memory.claimedFiles ??= new Set()
const claimed = memory.claimedFiles

/** The longest time between the check of a stale socket and its replacement by another server that starts at the same moment. */
const RACE_TIME = 200

const isPipe = process.platform === 'win32'
/** A socket in the folder of the data file, so that servers in other containers find it, too. Windows has named pipes instead. */
const socketOf = (file: string): string => (isPipe ? `\\\\.\\pipe\\site-${createHash('md5').update(file).digest('hex')}` : `${file}.socket`)

async function isAlive(socket: string): Promise<boolean> {
  const connection = connect(socket)
  try {
    await once(connection, 'connect')
    return true
  } catch (error) {
    // Nobody listens: a killed server leaves its socket behind.
    if (['ENOENT', 'ECONNREFUSED'].includes((error as NodeJS.ErrnoException).code ?? '')) return false
    throw error
  } finally {
    connection.destroy()
  }
}

/** Returns the same path for all links to a file, which may not exist yet. */
function realPath(file: string): string {
  try {
    return realpathSync(file)
  } catch {
    return join(realpathSync(dirname(file)), basename(file))
  }
}

async function listen(socket: string): Promise<Server | undefined> {
  try {
    const server = createServer(connection => connection.destroy()).listen(socket)
    await once(server, 'listening')
    return server.unref()
  } catch (error) {
    // Some network drives have no sockets.
    console.warn(`无法锁定数据文件，请确保只有一个服务器使用它：${(error as Error).message}`)
    return undefined
  }
}

/** Locks a data file until the process ends, and returns its real path. Throws if another server uses the file. */
export async function claim(path: string): Promise<string> {
  const file = realPath(path)
  if (claimed.has(file)) return file
  const inUse = () => new Error(`数据文件 ${path} 正由另一个服务器使用，请先停止它，或用 DB_FILE 指定其他文件`)
  const socket = socketOf(file)
  if (await isAlive(socket)) throw inUse()
  if (!isPipe) rmSync(socket, { force: true })
  if ((await listen(socket)) && !isPipe) {
    const { ino } = statSync(socket)
    await setTimeout(RACE_TIME)
    if (statSync(socket).ino !== ino) throw inUse()
  }
  claimed.add(file)
  return file
}
