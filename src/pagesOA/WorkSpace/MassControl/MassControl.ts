import { GetCostProjectWorkTask, GetGetFirstData } from '@/api/CostPro'
import type { AnyRecord } from '@/api/endpoint'
import { day } from '@/entities/codecs'
import { longField } from '@/shapes/blocks/blocks'
import type { PageContext } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'

interface Member {
  UserName?: string
  Professional?: string
  Qualifications?: string
}
interface Task extends AnyRecord, Member {
  CostProjectWorkTaskMembers?: Member[]
}

/** The people who work on the project: on each task its compiler; where none is named, the first of its members, after all others. */
function staffOf(tasks: Task[]) {
  const open = tasks.flatMap(({ ID, UserName, CostProjectWorkTaskMembers: [first] = [] }) => (UserName || !first ? [] : { ...first, ID }))
  return [...tasks, ...open]
    .filter(({ UserName }) => UserName)
    .map(({ ID, UserName, Professional, Qualifications }) => ({ ID, UserName, Professional: Professional || Qualifications || '无' }))
}

async function load({ project: ProjectInfo_ID }: PageContext) {
  const [answer, tasks] = await Promise.all([GetGetFirstData({ ProjectInfo_ID }), GetCostProjectWorkTask({ ProjectInfo_ID })])
  const quality = answer?.CostProjectQuality
  const staff = staffOf(tasks)
  return quality || staff.length ? { ...quality, staff } : null
}

export default defineSheet({
  load,
  blocks: [
    {
      when: ({ ID }) => ID,
      subject: 'ConsultationType',
      cells: [
        ['约定时间(起)', 'BeginDate', day],
        ['约定时间(止)', 'EndDate', day]
      ],
      rows: [
        ['委托单位', 'CommissionedUnit'],
        ['合同编号', 'ContractCode'],
        ['项目负责人', 'UserName']
      ],
      files: 'AnnexFile'
    },
    {
      when: ({ staff }) => staff.length,
      table: 'staff',
      columns: [['编审人员', 'UserName'], longField('专业', 'Professional')]
    }
  ]
})
