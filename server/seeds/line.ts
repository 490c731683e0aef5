/** What the projects of all business lines have: a row in the office's list, a menu, and stages that somebody works through. */
import { table } from '../rows'
import { at, day, stableId } from './make'
import { companyID, type Name, people, userByName } from './people'
import { store } from './store'

export interface Line {
  /** The business line, as projects name it. */
  type: number
  code: string
  /** The group of its stages in the menu. */
  group?: string
}

/** A page of the menu, or a stage with who works on it. */
export type Entry = [name: string, url: string, icon?: string]
export type Stage = [name: string, url: string, by: Name]

export interface LineProject {
  name: string
  unit: string
  leader: Name
  category: string
  /** Begun so many days ago. */
  begun: number
  /** How many of its stages are finished. */
  done: number
  /** 在建, 完成, 挂起 or 退件. */
  status?: 0 | 1 | 2 | 3
  /** Where it isn't the company's. */
  organisation?: string
}

const team: Name[] = ['何志强', '李慧敏', '王建国']
const stageDays = 14

export const projectID = ({ code }: Line, { name }: LineProject): string => stableId(code, name)

/** Names that the office's clients choose from a list: they store the ID beside them. */
const chosenNames: Record<string, [idField: string, idOf: (name: string) => string]> = {
  UserName: ['SysUser_ID', name => stableId('user', name)],
  Operator: ['OperatorID', name => stableId('user', name)],
  CommissionedUnit: ['CommissionedUnitID', name => stableId(companyID, 'customer', name)],
  OwnerUnit: ['OwnerUnitID', name => stableId(companyID, 'customer', name)],
  CustomerUnitName: ['CustomerUnit', name => stableId(companyID, 'customer', name)],
  Department: ['Department_ID', name => stableId(companyID, name)],
  Depart: ['DepartID', name => stableId(companyID, name)]
}

const idsBeside = (row: object): object =>
  Object.fromEntries(
    Object.entries(row).flatMap(([field, name]) => {
      const [idField = '', idOf] = chosenNames[field] ?? []
      return idOf && typeof name === 'string' && name ? [[idField, idOf(name)]] : []
    })
  )

/** The project as the office lists it, with those who may open it. */
export function storeLineProject(line: Line, project: LineProject, turn: number, stages: Stage[], extra: object = {}): string {
  const ID = projectID(line, project)
  const { name, unit, leader, category, begun, done, status = 0, organisation = companyID } = project
  const isOver = status === 1 || done >= stages.length
  const end = begun - stages.length * stageDays
  const listed = {
    ID,
    ProjectInfo_ID: ID,
    Name: name,
    ProjectType: line.type,
    type: 0,
    Type: category,
    ProjectCode: `${line.code}-${day(begun).slice(0, 4)}-${String(48 - turn).padStart(3, '0')}`,
    ConsultationType: category,
    CommissionedUnit: unit,
    CustomerArea: '余杭区',
    DelegateContact: '方国平',
    Contact: '13800005027',
    UserName: leader,
    DelegateTime: day(begun),
    EndDate: day(end),
    ActualEndDate: isOver ? day(end + 3) : null,
    IsFocus: turn === 0,
    CostStatus: isOver ? 1 : status,
    IsDelay: !isOver && begun - (done + 1) * stageDays > 0 ? '已延迟' : '',
    WorkNav: stages[done]?.[0] ?? '',
    CurrentWorker: stages[done]?.[2] ?? '',
    NavTable: stages.map(([ColumnName], place) => ({
      ColumnName,
      NavState: place < done ? 4 : place === done ? 1 : 0,
      StartDate: place <= done ? day(begun - place * stageDays) : null,
      EndDate: place < done ? day(begun - (place + 1) * stageDays + 1) : null
    })),
    ...extra
  }
  store('ProjectInfo', organisation, [{ by: '何志强', at: at(begun, '09:30'), ...idsBeside(listed), ...listed }])
  for (const name of new Set([...team, leader, ...stages.map(([, , by]) => by)]))
    table('ProjectMember').insert(ID, { ID: stableId(ID, name), UserID: userByName(name).ID, CreatedTime: at(begun, '10:00') })
  return ID
}

/** The menu with its groups; where the line has stages, they stand in a group of their own. */
export function storeLineMenu(line: Line, project: LineProject, entries: Entry[], stages: Stage[]): void {
  const ID = projectID(line, project)
  const common = { ProjectState: 0, NavType: `["${line.type}"]`, IsWorkMenu: false }
  let Sort = 0
  const add = (Name: string, Url: string, ModuleKey: string, parent: string | null, fields: object = {}) => {
    const node = stableId(ID, 'node', parent ?? '', Name)
    table('ProjectMenu').insert(ID, {
      ID: stableId(node, 'entry'),
      Name,
      Url,
      ModuleKey,
      Token: stableId('line token', line.type, Name),
      Sort: Sort++,
      SysProjectNave_ID: node,
      SysProjectNave_Parent_ID: parent,
      ...common,
      ...fields
    })
    return node
  }
  const management = line.group ? add('项目管理', '#', 'NAV_EARLY', null) : null
  for (const [name, url, icon = 'PROJECT_DOCUMENT'] of entries) add(name, url, icon, management)
  if (!line.group) return
  const group = add(line.group, '#', 'NAV_SPECIAL', null)
  for (const [place, [name, url, by]] of stages.entries()) {
    const { begun, done } = project
    const [isDone, isOpen] = [place < done, place === done]
    const planned = begun - (place + 1) * stageDays
    add(name, url, 'PROJECT_FORM', group, {
      Nave_ID: stableId(ID, 'stage', name),
      Nave_Name: name,
      UserID: userByName(by).ID,
      UserName: by,
      CreatedTime: at(begun, '09:30'),
      AuditStatus: isDone ? 3 : isOpen ? 1 : 0,
      StartDate: isDone || isOpen ? day(planned + stageDays) : null,
      PlanCompleteDate: day(planned),
      // Some stages ended late.
      EndDate: isDone ? day(planned - (place % 3 === 1 ? 3 : -2)) : null,
      IsDelay: isOpen && planned > 0,
      OrzDepart: '造价咨询部'
    })
  }
}

/** Writes a project's records, the oldest first. */
export const writer =
  (project: string, by: Name) =>
  (entity: string, ...rows: object[]) =>
    store(
      entity,
      project,
      rows.map((row, turn) => ({ by, at: at(rows.length * 3 - turn * 3, '14:20'), AuditStatus: 3, ...idsBeside(row), ...row }))
    )

export const person = (name: Name): string => JSON.stringify(JSON.parse(people(name))[0])
