/** Loads the entries of the member picker: people, and any other records with an ID and a name. */
import { getDepartment, getOrzDepart, getOrzMember, getOrzRole } from '@/api/commons'
import type { CallOptions } from '@/api/endpoint'
import { getOrzCommissionedUnitName, getOrzRFQRecord, getProjectList } from '@/api/OrzContractIndex'
import { GetCustomerUnit } from '@/api/organization'
import { sysUserInfo } from '@/api/QRmobile'
import { GetOrzBusinessContract } from '@/api/ReviewPro'
import { approvedCostContracts } from '@/entities/businessContract'
import { text } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { type ActiveMember, isActive, type NamedID, type OrzMember, type Person, placeOf } from '@/entities/user'
import { leaderIDs } from '@/entities/workflow'
import { loginUser, mode } from '@/store/keys'
import { where } from '@/utils/where'
import { organisationOf, type Place, projectOf } from './place'

/** People also have the fields of their member record. */
export interface PickedMember extends Person {
  [field: string]: unknown
}

/** What a picker lists. */
export type MemberSource =
  /** Members of the project. */
  | 'ProSysUser'
  /** Members of the organisation. */
  | 'OrzSysUser'
  /** The project's departments, which are also its companies. */
  | 'Department'
  /** The organisation's records: projects, departments, and those of the office's menu. */
  | 'Project'
  | 'depart'
  | 'unit'
  | 'contract'
  | 'MaterialName'
  | 'CommissionedUnit'
  | 'CustomerArea'
  | ''

export interface MemberSettings extends MemberQuery {
  type?: 'radio' | 'checkbox'
  title?: string
  /** Whether people are shown with their pictures. */
  avatorStatus?: boolean
  /** Lets the user add a name that isn't listed. */
  EnableSelect?: boolean
  /** The candidates, instead of all members of the project or the organisation. */
  Alternativeuser?: readonly Person[] | string
  /** The ID of an entry that isn't offered, such as the edited record itself. */
  except?: string
}

export interface MemberQuery extends Place {
  /** Unknown names list the project's departments. */
  apiType?: MemberSource
  /** With "Project": the type of the projects. */
  project?: string | number
  /** In OA mode, the superiors of the applicant are also listed. */
  ProjectType?: string | number
  ApplyUserID?: string
}

const quiet = { quiet: true }
const byName = '(SysUser.UserName) asc'

interface Role {
  ID: string
  OrganizationDepartHeads?: { DepartHeadType: number; UserName?: string }[]
}

export function leadersOf(applicant: OrzMember | undefined, roles: readonly Role[]): PickedMember[] {
  const heads = roles.find(({ ID }) => ID === applicant?.DepartID)?.OrganizationDepartHeads
  const head = parseList<{ DepartHeadType: number; UserName?: string }>(heads).find(({ DepartHeadType }) => DepartHeadType === 1)
  const named = (title: string, name?: string) => (name ? `${title}(${name})` : title)
  return [
    { UserID: leaderIDs.superior, UserName: named('直属领导', applicant?.DirectSuperior_UserName) },
    { UserID: leaderIDs.head, UserName: named('分管领导', head?.UserName) }
  ]
}

/** The file of a person's picture. Invalid text is ignored, so that it doesn't break the list. */
const pictureOf = (avatar: unknown) => parseList(typeof avatar === 'string' ? `[${avatar}]` : [avatar])[0] ?? ''

const notes = new WeakMap<PickedMember, string>()
/**
 * Returns what tells an entry apart from others of its name: the role and department of a project's member, the size of a material. It isn't
 * a field of the entry, because forms save all fields of a selected one.
 */
export const noteOf = (entry: PickedMember): string | undefined => notes.get(entry)
function withNote(entry: PickedMember, note: string | undefined): PickedMember {
  if (note) notes.set(entry, note)
  return entry
}

/** Loads the members of a project who can be selected, by name. */
export const fetchActiveMembers = async (id: string, options?: CallOptions): Promise<ActiveMember[]> =>
  (await sysUserInfo({ id, order: byName }, options)).filter(isActive)

async function projectMembers(query: MemberQuery): Promise<PickedMember[]> {
  const members = await fetchActiveMembers(projectOf(query), quiet)
  return members.map(member => {
    const { UserID, UserName, Avatar } = member.SysUser
    return withNote({ UserID, UserName, Avatar: pictureOf(Avatar) }, placeOf(member))
  })
}

async function organisationMembers(query: MemberQuery): Promise<PickedMember[]> {
  const id = organisationOf(query)
  const [roles, members] = await Promise.all([
    getOrzRole({ id, where: where`RoleType=${1}` }, quiet),
    getOrzMember({ id, order: byName }, quiet)
  ])
  const people = members.map(member => ({ ...member, avatar: pictureOf(member.Avatar) }))
  if (mode.value !== 'OA' || String(query.ProjectType ?? '') === '') return people
  const applicant = people.find(({ UserID }) => UserID === query.ApplyUserID)
  return [...leadersOf(applicant, roles), ...people]
}

const customers = (query: MemberQuery) => getOrzCommissionedUnitName({ OrzID: organisationOf(query) }, quiet)

/** Records of which only the name is listed. */
const named: Partial<Record<MemberSource, (query: MemberQuery) => Promise<readonly (NamedID & { SizeModel?: unknown })[]>>> = {
  Project: async query => (await getProjectList({ Organization_ID: organisationOf(query), projectType: query.project }, quiet)).data,
  depart: query => getOrzDepart({ id: organisationOf(query) }, quiet),
  unit: query => GetCustomerUnit({ orgID: organisationOf(query) }, quiet),
  contract: query => GetOrzBusinessContract({ Orz_ID: organisationOf(query), where: approvedCostContracts }, quiet),
  MaterialName: query => getOrzRFQRecord({ OrzID: organisationOf(query) }, quiet),
  /** Each area is followed by the units in it. */
  CommissionedUnit: async query => (await customers(query)).flatMap(unit => [unit, ...(unit.Children ?? [])]),
  CustomerArea: async query => (await customers(query)).filter(({ IsArea }) => IsArea)
}
const departments = (query: MemberQuery) => getDepartment({ projectID: projectOf(query), order: 'CreatedTime asc' }, quiet)

async function fetchMembers(query: MemberQuery): Promise<PickedMember[]> {
  const { apiType = '' } = query
  if (apiType === 'ProSysUser') return projectMembers(query)
  if (apiType === 'OrzSysUser') return organisationMembers(query)
  const records = await (named[apiType] ?? departments)(query)
  return records.map(({ ID, Name, SizeModel }) => withNote({ UserID: ID, UserName: Name }, text.read(SizeModel)))
}

/** What a picker has loaded last. Only one list is cached, because thousands of members are megabytes. */
let last: { key: string; members: PickedMember[] } | undefined
const keyOf = (query: MemberQuery) => JSON.stringify([loginUser.value?.UserID, projectOf(query), organisationOf(query), query])

/** Returns the cached entries of a picker, which it shows until `loadMembers` has fetched the current ones. */
export const cachedMembers = (query: MemberQuery): PickedMember[] | undefined => (last?.key === keyOf(query) ? last.members : undefined)

export async function loadMembers(query: MemberQuery): Promise<PickedMember[]> {
  const key = keyOf(query)
  const members = await fetchMembers(query)
  last = { key, members }
  return members
}
