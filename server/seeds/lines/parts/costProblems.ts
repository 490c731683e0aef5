/*
 * Stores four settled questions about quantities, each with the opinions of the parties and the
 * consensus. The rows are filed under the company and point to the project through
 * `ProjectInfo_ID`, so `store` is called directly instead of a project's writer. They are dated 2,
 * 11, 20 and 29 days ago, in the order of the list.
 */
import { attachmentsJson } from '../../files'
import { at } from '../../make'
import { companyID } from '../../people'
import { store } from '../../store'

/** Questions about items of the bill of quantities. */
const questions: [item: string, question: string, opinion: string, consensus: string][] = [
  ['010505001 有梁板', '梁板交接处混凝土强度不同，体积如何划分？', '按图纸收口网位置划分。', '柱头外 500 mm 以内按高强度等级计算。'],
  ['011702014 有梁板模板', '支模高度超过 3.6 m 部分是否另计增加费？', '按实际支模高度分段计算。', '按 4.5 m 计取一个增加层。'],
  ['010515001 现浇构件钢筋', '措施钢筋是否计入工程量？', '马凳筋按批准的施工方案计算。', '按方案计入，定位筋不另计。'],
  ['010904001 卷材防水', '附加层和搭接是否另计？', '附加层和搭接已含在综合单价内。', '不另计，按展开面积计算。']
]

/** Questions that all parties have agreed on. */
export function settledProblems(ProjectInfo_ID: string): void {
  // The same minutes serve as the file of the question and of the consensus in all four rows.
  const file = attachmentsJson(['pourOrder', '计量问题会议纪要'])
  store(
    'OrzProblemHandling',
    companyID,
    questions.map(([Name, QuestionContent, AdvisoryOpinion, Consensus], turn) => ({
      by: '许静怡' as const,
      at: at(turn * 9 + 2, '10:10'),
      ProjectInfo_ID,
      Name,
      Remark: '已形成会议纪要',
      OrzProblemContents: [
        {
          QuestionContent,
          QuestionFile: file,
          AdvisoryOpinion,
          AdvisoryFile: null,
          ConstructionOpinion: '同意。',
          ConstructionFile: null,
          BuildOpinion: '同意，以竣工图为准。',
          BuildFile: null,
          Consensus,
          ConsensusFile: file
        }
      ]
    }))
  )
}
