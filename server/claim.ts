/** Locks the data file. If two processes used the same file, each would overwrite the other's records. */
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { rmSync } from 'node:fs'
import { connect, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** The files that this process has locked. Global, because the development server reloads this module. */
const memory = globalThis as { claimedFiles?: Set<string> }
memory.claimedFiles ??= new Set()
const claimed = memory.claimedFiles

/** Prefixes for the names of local sockets. On other platforms, a socket is a file, which a killed process leaves behind. */
const spaces: Partial<Record<NodeJS.Platform, string>> = { linux: '\0', win32: '\\\\.\\pipe\\' }
const space = spaces[process.platform]

async function isAlive(address: string): Promise<boolean> {
  const socket = connect(address)
  try {
    await once(socket, 'connect')
    return true
  } catch {
    return false
  } finally {
    socket.destroy()
  }
}

/** Locks a data file by listening on a socket with its name: the system closes the socket when the process ends, even if it is killed. */
export async function claim(file: string): Promise<void> {
  if (claimed.has(file)) return
  const name = `site-${createHash('md5').update(file).digest('hex')}`
  const address = space ? space + name : join(tmpdir(), name)
  if (await isAlive(address)) throw new Error(`数据文件 ${file} 正由另一个服务器使用，请先停止它，或用 DB_FILE 指定其他文件`)
  if (!space) rmSync(address, { force: true })
  const server = createServer(socket => socket.destroy()).listen(address)
  await once(server, 'listening')
  server.unref()
  claimed.add(file)
}
