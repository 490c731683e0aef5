/** Demo data that all business lines share: projects with registration, members, menu and stages. */
import type { WorkMenuItem } from '@/entities/menu'
import { menuPatterns } from '../lineProjects/menu'
import { registrationOf, registrationsOf } from '../lineProjects/registration'
import { projects } from '../people'
import { table } from '../rows'
import { at, dateDaysAgo, pickCyclic, stableId } from './make'
import { contactOf, phoneOf } from './office/customers'
import { type OwnContract, ownContract } from './ownContracts'
import { companyID, departOf, type Name, peopleJson, userByName } from './people'
import { buildingProjects } from './projects'
import { store } from './store'

export interface Line {
  /** The business line's number in projects. */
  type: number
  code: string
  /** The group of its stages in the menu. */
  group?: string
}

/** A page of the menu, or a stage with the person responsible for it. */
export type Entry = [name: string, url: string, icon?: string]
export type Stage = [name: string, url: string, by: Name]

export interface LineProject {
  name: string
  /** The client, and the organisation's contract with it. */
  unit: string
  contract?: OwnContract
  leader: Name
  category: string
  /** The number of days since the start. */
  begun: number
  /** How many of its stages are finished. */
  done: number
  /** 在建, 完成, 挂起 or 退件. */
  status?: 0 | 1 | 2 | 3
  /** Only if it isn't the company's. */
  organisation?: string
  /** The building project, and its size. */
  site?: string
  scale?: string
}

/** Returns the client and the contract of a project. */
export function commissioned(...about: Parameters<typeof ownContract>): { unit: string; contract: OwnContract } {
  const contract = ownContract(...about)
  return { unit: contract.client, contract }
}

const team: Name[] = ['何志强', '李慧敏', '王建国']
export const stageDays = 14

export const projectID = ({ code }: Line, { name }: LineProject): string => stableId(code, name)

/** Names that clients of OA mode choose from a list. They also store the ID. */
const chosenNames: Record<string, [idField: string, idOf: (name: string) => string]> = {
  UserName: ['SysUser_ID', name => stableId('user', name)],
  Operator: ['OperatorID', name => stableId('user', name)],
  CommissionedUnit: ['CommissionedUnitID', name => stableId(companyID, 'customer', name)],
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

/**
 * Stores a project with its registration and members. `turn` counts the projects of its line, from the newest one. `registered` has fields
 * of the registration, `more` fields of the project.
 */
export function storeLineProject(
  line: Line,
  project: LineProject,
  turn: number,
  { stages = [], registered = {}, ...more }: { stages?: Stage[]; registered?: object } & Record<string, unknown>
): string {
  const ID = projectID(line, project)
  const { name, unit, leader, category, begun, done, status = 0, organisation = companyID } = project
  const isOver = status === 1 || (stages.length > 0 && done >= stages.length)
  store('ProjectInfo', organisation, [
    {
      by: '何志强',
      at: at(begun, '09:30'),
      ID,
      Name: name,
      ProjectType: line.type,
      type: 0,
      Type: category,
      IsFocus: turn === 0,
      CostStatus: isOver ? 1 : status,
      ...more
    }
  ])
  writer(ID, leader)(registrationsOf(line.type)?.entity ?? '', {
    at: at(begun, '10:30'),
    ProjectCode: `${line.code}-${dateDaysAgo(begun).slice(0, 4)}-${String(48 - turn).padStart(3, '0')}`,
    ConsultationType: category,
    CommissionedUnit: unit,
    CustomerArea: buildingProjects.find(({ client }) => client === unit)?.area ?? '余杭区',
    DelegateContact: contactOf(unit),
    Contact: phoneOf(unit),
    UserName: leader,
    DelegateTime: dateDaysAgo(begun),
    EndDate: dateDaysAgo(begun - stages.length * stageDays),
    ...registered
  })
  for (const name of new Set([...team, leader, ...stages.map(([, , by]) => by)]))
    table('ProjectMember').insert(ID, { ID: stableId(ID, name), UserID: userByName(name).ID, CreatedTime: at(begun, '10:00') })
  return ID
}

/** Returns the menu entries. The entries of stages have a `place`, the index of the stage. */
function menuOf(line: Line, owner: string, entries: Entry[], stages: Stage[]) {
  const menu: { entry: WorkMenuItem; place?: number }[] = []
  const add = (Name: string, Url: string, ModuleKey: string, parent: string | null, place?: number) => {
    const node = stableId(owner, 'node', parent ?? '', Name)
    const entry = {
      ID: stableId(node, 'entry'),
      Name,
      Url,
      ModuleKey,
      Token: stableId('line token', line.type, Name),
      Sort: menu.length,
      SysProjectNave_ID: node,
      SysProjectNave_Parent_ID: parent,
      ProjectState: 0,
      NavType: `["${line.type}"]`,
      IsWorkMenu: false
    }
    menu.push({ entry, place })
    return node
  }
  const management = line.group ? add('项目管理', '#', 'NAV_EARLY', null) : null
  for (const [name, url, icon = 'PROJECT_DOCUMENT'] of entries) add(name, url, icon, management)
  if (!line.group) return menu
  const group = add(line.group, '#', 'NAV_SPECIAL', null)
  for (const [place, [name, url]] of stages.entries()) add(name, url, 'PROJECT_FORM', group, place)
  return menu
}

export function storeLineMenu(line: Line, project: LineProject, entries: Entry[], stages: Stage[]): void {
  const ID = projectID(line, project)
  const { begun, done } = project
  const stageAt = (place: number) => {
    const [name, , by] = pickCyclic(stages, place)
    const [isDone, isOpen] = [place < done, place === done]
    const planned = begun - (place + 1) * stageDays
    return {
      Nave_ID: stableId(ID, 'stage', name),
      Nave_Name: name,
      UserID: userByName(by).ID,
      UserName: by,
      CreatedTime: at(begun, '09:30'),
      AuditStatus: isDone ? 3 : isOpen ? 1 : 0,
      StartDate: isDone || isOpen ? dateDaysAgo(planned + stageDays) : null,
      PlanCompleteDate: dateDaysAgo(planned),
      // Some stages ended late.
      EndDate: isDone ? dateDaysAgo(planned - (place % 3 === 1 ? 3 : -2)) : null,
      OrzDepart: departOf(by)
    }
  }
  for (const { entry, place } of menuOf(line, ID, entries, stages))
    table('ProjectMenu').insert(ID, { ...entry, ...(place !== undefined && stageAt(place)) })
}

/** Stores the menu template for new projects of a business line. */
export function storeMenuPattern(line: Line, organisation: string, entries: Entry[], stages: Stage[]): void {
  for (const { entry, place } of menuOf(line, organisation, entries, stages)) {
    const Days = place === undefined ? undefined : (place + 1) * stageDays
    menuPatterns.insert(organisation, { ...entry, Days, ProjectType: line.type })
  }
}

const daysSince = (time: unknown): number => (Date.parse(dateDaysAgo(0)) - Date.parse(String(time).slice(0, 10))) / 86_400_000

/** Stores a project's records, oldest first. They are spread over its time until today. */
export function writer(ID: string, by: Name) {
  const project = projects.find(ID)
  const begun = daysSince(project?.CreatedTime)
  const ended = Math.max(daysSince((project && registrationOf(project)?.EndDate) ?? dateDaysAgo(0)), 0)
  return (entity: string, ...rows: object[]): void =>
    store(
      entity,
      ID,
      rows.map((row, turn) => {
        const daysAgo = Math.round(begun - ((begun - ended) * (turn + 1)) / (rows.length + 1))
        return { by, at: at(daysAgo, '14:20'), AuditStatus: 3, ...idsBeside(row), ...row }
      })
    )
}

export const personJson = (name: Name): string => JSON.stringify(JSON.parse(peopleJson(name))[0])
