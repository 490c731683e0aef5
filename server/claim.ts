/** Keeps two processes from using one data file, where each would overwrite what the other has stored. */
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { rmSync } from 'node:fs'
import { connect, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** Files that this process holds, also when the development server has loaded this module anew. */
const memory = globalThis as { claimedFiles?: Set<string> }
memory.claimedFiles ??= new Set()
const claimed = memory.claimedFiles

/** Where sockets have names of their own; elsewhere each is a file, which a killed process leaves behind. */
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

/** A socket is open exactly as long as its process lives, however that ends. */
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
