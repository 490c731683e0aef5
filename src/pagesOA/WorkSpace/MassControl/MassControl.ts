/*
 * Shows the quality control record of a cost project and the staff who work on it. `load` fetches
 * the record and the work tasks together, and `staffOf` reduces the tasks to a list of people.
 * Both end up in one record, whose two blocks appear independently, depending on which part has
 * data.
 */
import { GetCostProjectWorkTask, GetGetFirstData } from '@/api/CostPro'
import type { AnyRecord } from '@/api/endpoint'
import { day } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import type { PageContext } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'

/**
 * The fields are optional because the same shape is read from a task itself and from the members
 * stored in it.
 */
interface Member {
  UserName?: string
  Professional?: string
  Qualifications?: string
}

/** Returns the compiler of each task, or its first member if it has none. A person with several tasks of one profession is listed once. */
function staffOf(tasks: AnyRecord[]) {
  // A task with its own `UserName` counts as compiled by that person, and its members are then
  // ignored.
  const compilers = tasks.filter(({ UserName }) => UserName) as Member[]
  // `slice` rather than `[0]` keeps a task without members from adding undefined to the list.
  const members = tasks.filter(({ UserName }) => !UserName).flatMap(task => parseList<Member>(task.CostProjectWorkTaskMembers).slice(0, 1))
  // People without a name are dropped by returning an empty array. The ID joins name and
  // profession, so one person with two professions gives two rows.
  const staff = [...compilers, ...members].flatMap(({ UserName, Professional, Qualifications }) =>
    UserName ? { ID: `${UserName} ${Professional || Qualifications}`, UserName, Professional: Professional || Qualifications || '无' } : []
  )
  // The map keeps one entry per ID: A 土建, B 安装, A 土建 becomes A, B. The first occurrence sets the
  // position, the last one the contents.
  return [...new Map(staff.map(person => [person.ID, person])).values()]
}

async function load({ project: ProjectInfo_ID }: PageContext) {
  // `staffOf` needs the tasks as an array; only the quality answer may be missing.
  const [answer, tasks] = await Promise.all([GetGetFirstData({ ProjectInfo_ID }), GetCostProjectWorkTask({ ProjectInfo_ID })])
  const quality = answer?.CostProjectQuality
  const staff = staffOf(tasks)
  // Staff alone is enough for a page: spreading a missing `quality` adds nothing. Null is returned
  // only when both are absent.
  return quality || staff.length ? { ...quality, staff } : null
}

export default defineSheet({
  load,
  blocks: [
    {
      // The ID comes from the quality record, so this block disappears when only staff was found.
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
      // A length of 0 is falsy and hides the table.
      when: ({ staff }) => staff.length,
      table: 'staff',
      columns: [
        ['编审人员', 'UserName'],
        ['专业', 'Professional']
      ]
    }
  ]
})
