/** Further details of a record, which are only shown on the desktop. */
import type { Component } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { day, money, person } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import type { Block, DisplayField } from '@/shapes/blocks/blocks'
import Files from '../../panels/Files.vue'

/**
 * Shared by the issue, contract and change blocks below, so an edit here alters all three.
 */
const files: DisplayField<AnyRecord> = ['附件', 'AnnexFile', Files as Component, { hideIfEmpty: true }]

type Blocks = readonly Block<AnyRecord>[]

/** Formats the instalments of a contract as percentages. A contract that is paid at once has none. */
const instalments = ({ StagingPlan }: AnyRecord): string => {
  const shares = parseList<{ Ratio: number | string }>(StagingPlan).map(({ Ratio }) => `${Number(Ratio)}%`)
  // Ratios 30 and "70" give `30%、70%`. A single share or an empty plan gives an empty string, so
  // that `hideIfEmpty` drops the row in `contractDetails`.
  return shares.length > 1 ? shares.join('、') : ''
}

export const issueDetails: Blocks = [
  {
    rows: [
      ['发起人', 'CreatedUserInfo', person],
      ['整改期限', 'Deadline', day]
    ]
  },
  {
    title: '整改情况',
    // `participants` is no stored field: `issue` in `kinds.ts` adds it to the record. An issue
    // without a flow gets an empty array there, so the length is 0 and the condition fails.
    when: ({ participants }) => parseList(participants).length,
    each: 'participants',
    blocks: [
      {
        // Inside `each`, the fields are those of one participant, not of the issue.
        subject: ({ ParticipatingParties }) => person.read(ParticipatingParties).UserName,
        rows: [
          ['完成时间', ({ FinishTime }) => day.read(FinishTime) || '未完成'],
          ['整改说明', 'Content', undefined, { hideIfEmpty: true }],
          files
        ]
      }
    ]
  }
]

export const contractDetails: Blocks = [
  {
    rows: [
      ['甲方', 'PartyAName'],
      ['乙方', 'PartyBName'],
      ['分期比例', instalments, undefined, { hideIfEmpty: true }],
      ['支付说明', 'PaymentDescription', undefined, { below: true, hideIfEmpty: true }],
      files
    ]
  }
]

/**
 * The table lists the contracts stored with the bid, while `ContractsInfoSum` is computed by `bid`
 * in `kinds.ts`. Renaming it in one place only would leave the total without a value.
 */
export const bidDetails: Blocks = [
  {
    title: '中标合同',
    table: 'ProjectContractsInfo',
    columns: [
      ['合同名称', 'Name'],
      ['签订金额', 'ContractSignedMoney', money()]
    ]
  },
  { rows: [['金额合计', 'ContractsInfoSum', money()]] }
]

export const drawingDetails: Blocks = [{ rows: [['文件名', 'CadFileName']] }]

export const changeDetails: Blocks = [
  {
    rows: [['变更编号', 'NO'], ['变更金额', 'ConfirmMoney', money()], ['所属合同', 'ProjectContract.Name'], files]
  }
]

export const formDetails: Blocks = [{ rich: 'FormData' }]

export const codeDetails: Blocks = [{ files: 'Documents' }]
