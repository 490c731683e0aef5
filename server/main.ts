import { serve } from '@hono/node-server'
import { dataFile, isDiskFull } from './dataFile'

const { HOST = '127.0.0.1', PORT = '4100' } = process.env

/** Why the server can't start, by the message of the error. */
const reasons: [said: RegExp, reason: string][] = [
  [/EADDRINUSE/, `端口 ${PORT} 已被占用，请用 PORT 指定其他端口`],
  [/EADDRNOTAVAIL|ENOTFOUND|EACCES.*listen|listen EACCES/, `不能使用地址 ${HOST}:${PORT}，请检查 HOST 和 PORT`],
  [/not a database|malformed|corrupt/, `数据文件 ${dataFile} 已损坏。请恢复备份。没有备份时可将其删除，以演示数据重新开始`],
  [/readonly|could not open|EACCES|EPERM|EROFS|ENOTDIR|EEXIST/i, `数据文件 ${dataFile} 不可写，请检查其权限`],
  [/^数据文件/, '']
]

function stop(error: Error): never {
  const reason = isDiskFull(error) ? '磁盘空间不足' : reasons.find(([said]) => said.test(error.message))?.[1]
  console.error(reason === undefined ? error : `服务器未能启动：${reason || error.message}`)
  process.exit(1)
}

const serverOptions = {
  // How long an idle connection stays open. With a weak signal, a new one costs the user a second round trip.
  keepAliveTimeout: 120_000,
  // A large video takes longer than any fixed limit for a whole request. The app gives up by itself.
  requestTimeout: 0,
  headersTimeout: 60_000
}
/** Closes connections without any traffic, such as the upload of a phone that has lost its signal. */
const SILENCE = 300_000

const { site } = await import('./site').catch(stop)
const { scheduleCleanUp } = await import('./cleanup')
scheduleCleanUp()
serve({ fetch: site.fetch, hostname: HOST, port: Number(PORT), serverOptions }, ({ port }) => {
  console.log(`http://${HOST}:${port}

  admin  组织创建者
  site   现场监理
  boss   审批人
  密码都是 demo123`)
})
  .on('error', stop)
  .setTimeout(SILENCE)
