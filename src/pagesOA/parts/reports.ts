/** The reports on a project. Some clients' have no amounts. */
import type { Component } from 'vue'
import { GetCostProjectIssueReport } from '@/api/CostPro'
import { day, fixed, money } from '@/entities/codecs'
import type { Block, UntypedRecord } from '@/shapes/blocks/blocks'
import { stageState } from '@/shapes/line/project'
import type { PageContext } from '@/shapes/pageContext'
import { loadRecord, openRecord } from '@/shapes/sheet/record'
import { defineCards, defineSheet } from '@/shapes/sheet/sheet'
import { audit, only, richRemark } from './blocks'

const load = ({ project: ProjectInfo_ID }: PageContext) => GetCostProjectIssueReport({ ProjectInfo_ID })

const amounts: Block<UntypedRecord> = {
  figures: [['定稿金额', 'Cost', money()]],
  shares: [
    ['工程造价', 'EstimatedCost', money()],
    ['审后造价', 'FinalizeCost', money()]
  ],
  cells: [
    ['核增减金额', 'DiffAmount', money()],
    ['核增减率(%)', 'NuclearReductionRate', fixed()],
    ['面积(㎡)', 'EstimatedArea', fixed()],
    ['钢筋吨数', 'EstimatedSteelCount', fixed()]
  ]
}

const reports = (detail: string, { priced }: { priced: boolean }): Record<'list' | 'detail', Component> => ({
  list: defineSheet({
    tabs: [
      defineCards({
        load,
        card: [
          {
            subject: 'ConsultationType',
            state: ['AuditStatus', stageState],
            rows: [
              ['委托单位', 'CommissionedUnit'],
              ['项目负责人', 'UserName']
            ]
          }
        ],
        opens: openRecord('QuantityWorkTaskList', detail, ({ Professional }) => ({ Title: Professional as string | null })),
        empty: '暂无数据'
      })
    ]
  }),
  detail: defineSheet({
    title: '详情',
    load: loadRecord('QuantityWorkTaskList', load),
    blocks: [
      { subject: 'ConsultationType', state: ['AuditStatus', audit], ...(priced && amounts) },
      {
        rows: [
          ['委托单位', 'CommissionedUnit'],
          ['合同编号', 'ContractCode'],
          ['结论书编号', 'ConclusionCode'],
          ['项目负责人', 'UserName'],
          ['审核人', 'Reviewer'],
          ['编制人', 'Adjudicator'],
          ...only(priced, ['项目审定人', 'Verifier']),
          ['出报告时间', 'ReportDate', day],
          richRemark
        ],
        files: 'AnnexFile'
      }
    ]
  })
})

export const pricedReports = reports('/pagesOA/WorkSpace/FormalReport/FormalReportDetail', { priced: true })
export const plainReports = reports('/pagesOA/WorkSpace/FormalReport-rk/Detail', { priced: false })
