import type { AnyRecord } from '@/api/endpoint'
import { changeThreeMoney } from '@/common/money'
import { day, money, phone, text, lines as texts } from '@/entities/codecs'
import { collected } from '@/entities/collected'
import { parseList } from '@/entities/json'
import { openPage } from '@/runtime/stack'
import { lines } from '@/shapes/line/lines'
import { projectState } from '@/shapes/line/project'
import { defineSheet } from '@/shapes/sheet/sheet'
import { ofRegister, registers } from './parts/registers'

/** The pages with a project's receivables by business line, in the order of the list's tabs. */
const pages = [lines.cost, lines.processCost, lines.bid].map(({ money }) => money.page)

/** The current stages, or the state of a project that isn't in progress. */
const progress = ({ CostStatus, WorkNav }: AnyRecord) =>
  CostStatus === 0 ? texts.show(texts.read(WorkNav)) : projectState.show(projectState.read(CostStatus))

/** The amount of each draft, the newest first. */
const drafts = ({ OpinionList }: AnyRecord) =>
  parseList<{ AskingForAmount: unknown }>(OpinionList)
    .map(({ AskingForAmount }, index) => `${index}、${changeThreeMoney(AskingForAmount)}`)
    .toReversed()
    .join('\n')

export default defineSheet({
  title: '详情',
  async load(at): Promise<(AnyRecord & { page?: string }) | undefined> {
    const project = await ofRegister(registers.projects)(at)
    const line = Number(at.query.current)
    // Only the rows of the first business line contain a project. Those of the others are projects themselves.
    return project && { ...project, ...(line && { ProjectInfo_ID: project.ID }), page: pages[line] }
  },
  blocks: [
    {
      subject: 'Name',
      shares: [
        ['应收金额', 'TotalReceivableAmount', money()],
        ['累计收款金额', 'TotalReceivedAmount', money()],
        ['未收金额', 'TotalUnReceivedAmount', money()]
      ],
      rows: [['收款状态', ({ CollectionStatus }) => [1, 2].find(code => code === Number(CollectionStatus)) ?? 0, collected]]
    },
    {
      rows: [
        ['项目编号', 'ProjectCode'],
        ['咨询类别', 'ConsultationType'],
        ['区域', 'CustomerArea'],
        ['委托单位', 'CommissionedUnit'],
        ['委托联系人', 'DelegateContact'],
        ['联系方式', 'Contact', phone],
        ['收件时间', 'DelegateTime', day],
        ['预期完成时间', 'EndDate', day],
        ['实际完成时间', 'ActualEndDate', day],
        ['项目负责人', 'UserName'],
        ['当前进度', progress],
        ['送审金额', 'SentAmount', money()],
        ['征求稿次数', 'OpinionListCount'],
        ['各次征求稿金额', drafts, undefined, { below: true }]
      ]
    }
  ],
  action: {
    text: '进入项目',
    when: ({ page }) => page,
    run: ({ ID, ProjectInfo_ID, Name, page }) =>
      openPage(page ?? '', { ProjectInfo_ID: String(ProjectInfo_ID ?? ID), projectName: text.read(Name) })
  }
})
