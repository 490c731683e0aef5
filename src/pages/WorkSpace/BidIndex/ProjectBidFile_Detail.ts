import { day } from '@/entities/codecs'
import { sheet } from '@/shapes/sheet/sheet'
import { attached, given, madeBy, orDash, progress } from './parts/facts'

export default sheet({
  title: at => (given(at)?.sex ? '招标成果文件' : '招标过程文件'),
  load: given,
  blocks: [
    {
      subject: 'Title',
      rows: [['负责人', ({ UserName }) => orDash(UserName)], madeBy, ['编制时间', 'CompilingDate', day], ...progress]
    },
    attached
  ]
})
