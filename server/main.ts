import { serve } from '@hono/node-server'
import { dataFile } from './dataFile'

const { HOST = '127.0.0.1', PORT = '4100' } = process.env

/** Why the server can't start, by the message of the error. */
const reasons: [said: RegExp, reason: string][] = [
  [/EADDRINUSE/, `端口 ${PORT} 已被占用，请用 PORT 指定其他端口`],
  [/EADDRNOTAVAIL|ENOTFOUND|EACCES.*listen|listen EACCES/, `不能使用地址 ${HOST}:${PORT}，请检查 HOST 和 PORT`],
  [/not a database|malformed|corrupt/, `数据文件 ${dataFile} 已损坏。请恢复备份。没有备份时可将其删除，以演示数据重新开始`],
  [/readonly|could not open|EACCES|EPERM|EROFS|ENOTDIR|EEXIST/i, `数据文件 ${dataFile} 不可写，请检查其权限`],
  [/disk is full|ENOSPC/, '磁盘空间不足'],
  [/^数据文件/, '']
]

function stop(error: Error): never {
  const [, reason] = reasons.find(([said]) => said.test(error.message)) ?? []
  console.error(reason === undefined ? error : `服务器未能启动：${reason || error.message}`)
  process.exit(1)
}

/** How long an idle connection stays open. With a weak signal, a new one costs the user a second round trip. */
const keepAliveTimeout = 120_000

const { site } = await import('./site').catch(stop)
serve({ fetch: site.fetch, hostname: HOST, port: Number(PORT), serverOptions: { keepAliveTimeout } }, ({ port }) => {
  console.log(`http://${HOST}:${port}

  admin  组织创建者
  site   现场监理
  boss   审批人
  密码都是 demo123`)
}).on('error', stop)
