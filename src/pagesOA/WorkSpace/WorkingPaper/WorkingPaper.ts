/*
 * Lists the working papers of a cost project as cards, 20 to a page. The paging parameters join
 * the project ID in the query, and each card carries its own files.
 */
import { getCostProjectDraft } from '@/api/OrzContractIndex'
import { day } from '@/entities/codecs'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { plainRemark } from '../../parts/blocks'

export default defineSheet({
  title: '工作底稿',
  fresh: true,
  tabs: [
    defineCards({
      size: 20,
      load: ({ project: ProjectInfo_ID }, page) => getCostProjectDraft({ ProjectInfo_ID, ...page }),
      card: [
        {
          subject: 'Content',
          rows: [['发起人', 'InitiateUserName'], ['发起时间', 'InitiateDate', day], plainRemark],
          files: 'AnnexFile'
        }
      ]
    })
  ]
})
