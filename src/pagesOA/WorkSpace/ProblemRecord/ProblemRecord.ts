/*
 * Lists the problems recorded for a project. A problem can hold several contents, and the five
 * paragraphs from question to consensus are repeated for each content, followed by the remark of
 * the whole problem.
 */
import { getOrzProblemHandling } from '@/api/OrzContractIndex'
import { type Block, longField, type UntypedRecord } from '@/shapes/blocks/blocks'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { plainRemark } from '../../parts/blocks'

/**
 * Pairs a long text with its own attachments in one block, so that the files of one party's
 * opinion stay next to that opinion.
 */
const paragraph = (label: string, text: string, files: string): Block<UntypedRecord> => ({ rows: [longField(label, text)], files })

export default defineSheet({
  title: '问题记录',
  fresh: true,
  tabs: [
    defineCards({
      size: 20,
      // This request takes the organisation as well as the project, under the name `OrzID`.
      load: ({ organisation: OrzID, project: ProjectInfo_ID }, page) => getOrzProblemHandling({ OrzID, ProjectInfo_ID, ...page }),
      card: [
        {
          subject: 'Name',
          each: 'OrzProblemContents',
          blocks: [
            paragraph('疑问问题', 'QuestionContent', 'QuestionFile'),
            paragraph('咨询公司意见', 'AdvisoryOpinion', 'AdvisoryFile'),
            paragraph('施工单位意见', 'ConstructionOpinion', 'ConstructionFile'),
            paragraph('建设单位意见', 'BuildOpinion', 'BuildFile'),
            paragraph('达成一致处理意见', 'Consensus', 'ConsensusFile')
          ]
        },
        { rows: [plainRemark] }
      ]
    })
  ]
})
