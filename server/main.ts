import { serve } from '@hono/node-server'
import { site } from './site'

const { HOST = '127.0.0.1', PORT = '4100' } = process.env

serve({ fetch: site.fetch, hostname: HOST, port: Number(PORT) }, ({ port }) => {
  console.log(`http://${HOST}:${port}

  admin  组织创建者
  site   现场监理
  boss   审批人
  密码都是 demo123`)
})
