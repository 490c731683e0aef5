/*
 * Read-only sheet of a tender project's registration: whether the company takes part, when and
 * under which number, with the remark and attachments.
 */
import { GetTenderProjectRegistration } from '@/api/TenderPro'
import { day, flag } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock } from '../../parts/blocks'

export default defineSheet({
  title: '投标报名',
  // The scope's project is the only key of the request.
  load: at => GetTenderProjectRegistration({ ProjectInfo_ID: at.project }),
  blocks: [
    {
      rows: [
        ['项目业主', 'Name'],
        ['是否参与投标', 'IsParticipate', flag],
        ['报名时间', 'RegistrationDate', day],
        ['报名号', 'RegistrationNo'],
        ['备注说明', 'Remark', 'rich']
      ]
    },
    attachmentsBlock
  ]
})
