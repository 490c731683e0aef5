/**
 * Plans, tasks, grants of authorities and buildings. They stand in an order of the user's own: new ones come last, and
 * moving shares out the same numbers anew.
 */
import { people } from '@/entities/codecs'
import { type Area, area, type Call, plain, type Rules } from '../../area'
import { refuse } from '../../refusal'
import { type Row, type Table, table } from '../../rows'
import { urge } from '../../workflow/urge'

interface Ordered extends Row {
  Sort: number
  /** In a tree, the record above; only records below the same one are neighbours. */
  Parent_ID?: string | null
  /** Otherwise those of the same menu entry. */
  NavToken?: string
}

/** A task, with the people who are responsible for it. */
interface Work extends Ordered {
  SysUserInfo?: string
  IsReminded?: boolean
}

const plans = table<Ordered>('ProjectPlan')
const newPlans = table<Ordered>('ProjectNewPlan')
const works = table<Work>('ProjectOther')
const approvals = table<Ordered>('ProjectReportApproval')
const buildings = table<Ordered>('ProjectBuilding')

const bySort = (a: Ordered, b: Ordered) => a.Sort - b.Sort

const neighbours = (rows: Table<Ordered>, { ID, Parent_ID = null, NavToken }: Ordered): Ordered[] =>
  rows
    .all(rows.scopeOf(ID))
    .filter(other => (other.Parent_ID ?? null) === Parent_ID && other.NavToken === NavToken)
    .toSorted(bySort)

function put(rows: Table<Ordered>, record: Ordered, place: number): Ordered {
  const all = neighbours(rows, record)
  const moved = all.filter(({ ID }) => ID !== record.ID).toSpliced(place, 0, record)
  for (const [i, { Sort }] of all.entries()) {
    const now = moved[i]
    if (now && now.Sort !== Sort) rows.update(now.ID, { Sort })
  }
  return rows.find(record.ID) ?? record
}

const placeOf = (rows: Table<Ordered>, record: Ordered): number => neighbours(rows, record).findIndex(({ ID }) => ID === record.ID)

function move(rows: Table<Ordered>, record: Ordered, isUp: boolean): Ordered {
  const place = placeOf(rows, record) + (isUp ? -1 : 1)
  if (place < 0) refuse('第一条数据，无法上移！')
  if (place >= neighbours(rows, record).length) refuse('最后一条数据，无法下移！')
  return put(rows, record, place)
}

/** Below what stood above it, right behind its former parent. */
function raise(rows: Table<Ordered>, record: Ordered): Ordered {
  const parent = rows.find(record.Parent_ID ?? '') ?? refuse('已是最高级，无法升级！')
  return put(rows, rows.update(record.ID, { Parent_ID: parent.Parent_ID ?? null }), placeOf(rows, parent) + 1)
}

/** Below the neighbour before it, as the last there. */
function lower(rows: Table<Ordered>, record: Ordered): Ordered {
  const before = neighbours(rows, record)[placeOf(rows, record) - 1] ?? refuse('第一条数据，无法降级！')
  const lowered = rows.update(record.ID, { Parent_ID: before.ID })
  return put(rows, lowered, neighbours(rows, lowered).length)
}

/** Those who are responsible for the work. */
function remind({ record, ...call }: Call & { record: Work }) {
  works.update(record.ID, { IsReminded: true })
  return urge(
    call,
    record,
    people.read(record.SysUserInfo).map(({ UserID }) => UserID)
  )
}

const ordered = (rows: Table<Ordered>): Rules<Ordered> => ({
  order: 'Sort',
  beforeSave: (_, { scope }, old) => (old ? undefined : { Sort: Math.max(0, ...rows.all(scope).map(({ Sort }) => Sort)) + 1 })
})

const tree = (rows: Table<Ordered>): Area =>
  area(rows, {
    ...ordered(rows),
    relations: { Parent: rows },
    actions: {
      'POST {ID}/MoveUpDown/{num}': ({ record, num }) => move(rows, record, num === '0'),
      'POST {ID}/LevelUpDown/{num}': ({ record, num }) => (num === '2' ? raise(rows, record) : lower(rows, record))
    }
  })

export default [
  ...plain('ProjectBuildingProgress ProjectOtherTaskReply'),
  // Patterns for everybody's grants: whoever makes one adds to them, and nobody changes those of others.
  area(table('ReportApprovalVersion'), { ownedBy: 'everyone', readOnly: true, actions: { POST: ({ create }) => create() } }),
  ...plain('ProjectProcessPlanSchemes', { readOnly: true }),
  tree(plans),
  tree(newPlans),
  area(works, {
    ...ordered(works),
    approval: { as: ['ProjectOthers'] },
    actions: {
      'POST {ID}/MoveUpDown/{num}': ({ record, num }) => move(works, record, num === '1'),
      'POST {ID}/Reminders': remind,
      'POST {ID}/RemindersPrincipal': remind
    }
  }),
  area(approvals, {
    ...ordered(approvals),
    approval: { as: ['ProjectReportApprovals'] },
    actions: { 'PUT {ID}/MoveUpDown/{num}': ({ record, num }) => move(approvals, record, num === '1') }
  }),
  area(buildings, {
    ...ordered(buildings),
    actions: {
      'GET {ID}/MoveUp': ({ record }) => move(buildings, record, true),
      'GET {ID}/MoveDown': ({ record }) => move(buildings, record, false)
    }
  })
]
