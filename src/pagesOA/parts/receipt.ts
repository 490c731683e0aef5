/** The registration of a cost-consulting project: its data, the parties, and the documents received with it. */
import type { Component } from 'vue'
import { GetCostProjectInfo, GetOrzBusinessContract } from '@/api/CostPro'
import { getOrzMember } from '@/api/commons'
import type { AnyRecord, NamedRecord } from '@/api/endpoint'
import { day, lines, money, phone } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { word } from '@/entities/states'
import { type DisplayField, longField, type UntypedRecord } from '@/shapes/blocks/blocks'
import type { PageContext } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'
import { orNone } from './blocks'

export const noPapers = '没有相关的清单资料!'
/** A table of the documents in `listing`. */
export const papers = (keeper: DisplayField<UntypedRecord>) => ({
  table: 'listing' as const,
  columns: [
    ['资料名称', 'Name'],
    ['份数', 'Number'],
    ['页数', 'Pages'],
    keeper,
    longField('备注', 'Remark')
  ] satisfies DisplayField<UntypedRecord>[],
  empty: noPapers
})

/** Some clients use the short form: the contract without its number, and the recipients' names as they were typed in. */
export function receipt(form: 'full' | 'short'): Component {
  const isFull = form === 'full'

  async function load({ project: ProjectInfo_ID, organisation }: PageContext) {
    const [record, contracts, members] = await Promise.all([
      GetCostProjectInfo({ ProjectInfo_ID }),
      orNone(GetOrzBusinessContract({ Organization_ID: organisation })),
      isFull ? orNone(getOrzMember({ id: organisation })) : []
    ])
    if (!record) return
    // An ID, or a list of which only the first item is used.
    const [contractID] = lines.read(record.OrzBusinessContract_ID)
    const { Name = '', ContractCode } = contracts.find(({ ID }) => ID === contractID) ?? ({} as Partial<NamedRecord>)
    const last = parseList<{ CostListings: AnyRecord[] }>(record.CostProjectListingVersions).at(-1)?.CostListings ?? []
    return {
      ...record,
      contract: isFull && ContractCode ? `${Name}(${ContractCode})` : Name,
      listing: last.map(paper => ({
        ...paper,
        UserName: members.find(({ UserID }) => UserID === paper.UserID)?.UserName ?? paper.UserName
      }))
    }
  }

  return defineSheet({
    load,
    blocks: [
      {
        subject: 'ProjectInfo.Name',
        state: ['ConsultationType', word()],
        figures: [['送审金额(元)', 'SentAmount', money()]],
        cells: [
          ['项目开始时间', 'BeginDate', day],
          ['项目结束时间', 'EndDate', day]
        ]
      },
      {
        title: '基本信息',
        rows: [
          ['项目编号', 'ProjectCode'],
          ['收件时间', 'DelegateTime', day],
          ['委托单位', 'CommissionedUnit'],
          ['委托联系人', 'DelegateContact'],
          ['联系人电话', 'Contact', phone],
          ['业务来源', 'SourceBusiness'],
          ['客户区域', 'CustomerArea'],
          ['关联项目', 'ConstructionProjectName'],
          ['项目规模', 'ProjectScale', undefined, isFull ? {} : { tip: '注:建筑面积/景观面积/装修面积/桥梁跨度' }]
        ]
      },
      {
        title: '参建单位',
        rows: [
          ['建设单位', 'Construction'],
          ['设计单位', 'DesignUnit'],
          ['监理单位', 'SupervisionUnit'],
          ['审核单位', 'AuditUnit'],
          ['施工单位', 'ConstructionUnit'],
          ['编制单位', 'PreparationUnit']
        ]
      },
      {
        title: '业务信息',
        rows: [
          ['选择合同', 'contract'],
          ['项目负责人', 'UserName'],
          ['施工合同类型', 'CollectionContractType'],
          ['所属部门', 'Department'],
          ['所属专业', 'Professional'],
          ['工作时限', 'WorkTime']
        ]
      },
      { title: '收件登记表清单', ...papers(longField('收件人', 'UserName')) },
      { title: '其他信息', rows: [['备注说明', 'Remark', 'rich']], files: 'AnnexFile' }
    ]
  })
}
