/** The kinds of editable row lists, by field type. */
import { tomorrow } from '@/common/dates'
import { noGuid } from '@/utils/where'
import type { RowKind } from './rows'

const kind = <R extends Record<string, unknown>>(given: RowKind<R>): RowKind => given as unknown as RowKind

/** Lines of text. The value is a list of strings. */
const addFlow = kind<{ text: string }>({
  columns: [{ code: 'text', label: '内容' }],
  newRow: () => ({ text: '' }),
  asText: true,
  read: raw => ({ text: String(raw ?? '') }),
  write: row => row.text
})

/** The agenda of a meeting. */
const addFlow2 = kind<{ Time: string; Status: string }>({
  columns: [
    { code: 'Time', label: '时间' },
    { code: 'Status', label: '内容' }
  ],
  newRow: () => ({ Time: '', Status: '' }),
  asText: true
})

/** Numbers new channels. The others keep their number, by which the player finds the camera in its device. */
export function numberChannels(channels: readonly { ChannelNo: number | string }[]): (number | string)[] {
  const free = channels.map((_, place) => place + 1).filter(number => !channels.some(({ ChannelNo }) => Number(ChannelNo) === number))
  return channels.map(({ ChannelNo }) => ChannelNo || (free.shift() ?? ''))
}

/** Video channels. `Status` is `IsOnline` as a number. */
const addFlow3 = kind<{ ChannelName: string; ChannelNo: number | string; IsOnline: boolean; PlayAddress: string; Status: 0 | 1 }>({
  columns: [
    { code: 'ChannelName', label: '名称' },
    { code: 'IsOnline', label: '是否在线', el: 'switch' },
    { code: 'PlayAddress', label: '播放地址', wide: true }
  ],
  newRow: () => ({ ChannelName: '', ChannelNo: '', IsOnline: true, PlayAddress: '', Status: 1 }),
  asText: true,
  numbered: 'ChannelNo',
  numbers: numberChannels,
  follow: ({ IsOnline }) => ({ Status: IsOnline ? 1 : 0 })
})

/** Materials of a contract. */
const addFlow4 = kind<{ Name: string; Specification: string; SinglePrice: number | string; Unit: string }>({
  columns: [
    { code: 'Specification', label: '材料规格' },
    { code: 'Name', label: '材料名称' },
    { code: 'SinglePrice', label: '材料单价', el: 'quantity' },
    { code: 'Unit', label: '单位' }
  ],
  newRow: () => ({ Name: '', Specification: '', SinglePrice: '', Unit: '' })
})

export const typedLists = { addFlow, addFlow2, addFlow3, addFlow4 }

/** Work items of a plan. Once anything is filled in, it needs a name. */
export const workItems = kind({
  columns: [
    { code: 'Title', label: '名称', wide: true },
    { code: 'Name', label: '负责人', el: 'pick', wide: true },
    { code: 'StartDateTime', label: '计划开始时间', el: 'day' },
    { code: 'EndDateTime', label: '计划结束时间', el: 'day' },
    { code: 'ActualStartDateTime', label: '实际开始时间', el: 'day', placeholder: '年/月/日' },
    { code: 'ActualEndDateTime', label: '实际结束时间', el: 'day', placeholder: '年/月/日' }
  ],
  newRow: () => ({
    ID: noGuid,
    BasicTaskStatus: 0,
    Title: '',
    SysUser_ID: '',
    SysUserInfo: '',
    Name: '',
    StartDateTime: tomorrow(),
    EndDateTime: tomorrow(),
    ActualStartDateTime: '',
    ActualEndDateTime: ''
  }),
  fault: ({ Title }) => (String(Title ?? '').trim() ? undefined : '名称没有填写')
})

/** The sizes of a project, one row for each type of building in it. */
export const constructionScales = (sum = false): RowKind =>
  kind({
    columns: [
      { code: 'ProjectType', label: '项目类型', el: 'pick', wide: true },
      { code: 'ProjectScale', label: row => `${sum ? '单位合计' : '项目规模'}${row.ScaleUnit ? ` (${row.ScaleUnit})` : ''}`, el: 'amount' },
      { code: 'InvestmentAmount', label: '投资金额 (万元)', el: 'amount' },
      { code: 'ContractAmount', label: '咨询合同金额 (万元)', el: 'amount' },
      { code: 'CompletedAmount', label: '已完成咨询合同金额 (万元)', el: 'amount' }
    ],
    newRow: () => ({
      ProjectType: '住宅',
      FullProjectType: '建筑/居住建筑/住宅',
      ScaleUnit: '㎡',
      Sort: 3,
      ProjectScale: 0,
      InvestmentAmount: 0,
      ContractAmount: 0,
      CompletedAmount: 0
    })
  })
