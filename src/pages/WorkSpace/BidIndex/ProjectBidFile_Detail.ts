/*
 * Shows a tender file from the record in the page's query, for both types of file.
 */
import { day } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attached, madeBy, orDash, progress, recordOf } from './parts/facts'

export default defineSheet({
  // The list adds `sex` to the record: 1 gives the title for result files, 0 the one for process
  // files.
  title: at => (recordOf(at)?.sex ? '招标成果文件' : '招标过程文件'),
  load: recordOf,
  blocks: [
    {
      subject: 'Title',
      rows: [['负责人', ({ UserName }) => orDash(UserName)], madeBy, ['编制时间', 'CompilingDate', day], ...progress]
    },
    attached
  ]
})
