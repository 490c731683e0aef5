/** The people who decide on a step. */
import { parseList } from '@/entities/json'
import type { Person } from '@/entities/user'
import { isLeader, leaderIDs, stepTypes } from '@/entities/workflow'
import type { Fields } from '../area'
import { throwHttpError } from '../httpError'
import {
  departs,
  isCreator,
  isInOrganisation,
  isInProject,
  type Member,
  organisationMembers,
  organisations,
  projects,
  type User,
  users
} from '../people'
import { noID, type Row, table } from '../rows'
import type { Instance, Step, Task } from './model'

const places = table<Member & { DirectSuperior_ID?: string }>(organisationMembers.entity)
const heads = table<Row & { OrganizationDepartHeads?: { DepartHeadType: number; UserID: string }[] }>(departs.entity)

type Application = Pick<Instance, 'ApplyUserID' | 'Organization_ID' | 'ProjectInfo_ID'>

/** Whether the user still belongs to the approval's organisation or project. Without a project, any of the organisation's projects counts. */
export const isColleague = (user: User, { Organization_ID, ProjectInfo_ID }: Application): boolean =>
  isInOrganisation(user, Organization_ID) ||
  (ProjectInfo_ID ? [ProjectInfo_ID] : projects.all(Organization_ID).map(({ ID }) => ID)).some(project => isInProject(user, project))

/** Returns the people behind the placeholders. Applicants never approve their own requests, except for the organisation's owner. */
function leadersOf({ ApplyUserID, Organization_ID }: Application): Record<string, string> {
  const owner = organisations.find(Organization_ID)?.CreatedBy ?? noID
  const place = places.all(Organization_ID).find(({ UserID }) => UserID === ApplyUserID)
  const head = heads.find(place?.DepartID)?.OrganizationDepartHeads?.find(({ DepartHeadType }) => DepartHeadType === 1)?.UserID
  const superior = [place?.DirectSuperior_ID, head].find(id => id && id !== ApplyUserID) ?? owner
  return { [leaderIDs.superior]: superior, [leaderIDs.head]: head && head !== ApplyUserID ? head : superior }
}

/**
 * Returns people by their IDs, with placeholders replaced, and without those who have left. If nobody remains, the organisation's owner
 * takes their place, so that no step is left without an approver.
 */
export function resolvePeople(ids: string[], application: Application): Person[] {
  const leading = leadersOf(application)
  const named = [...new Set(ids.map(id => leading[id] ?? id))].flatMap(id => users.find(id) ?? [])
  const present = named.filter(user => isColleague(user, application))
  const owner = users.find(organisations.find(application.Organization_ID)?.CreatedBy)
  return (present.length || !ids.length || !owner ? present : [owner]).map(({ ID: UserID, UserName }) => ({ UserID, UserName }))
}

/**
 * Returns the approvers of a step. If none are named, an empty list in a project, where everyone else may decide; otherwise the head of
 * the department.
 */
export function approversOf({ StepID, Memberes }: Step, instance: Application & Pick<Instance, 'Chosen'>): Person[] {
  const ids = instance.Chosen?.[StepID] ?? Memberes.map(({ UserID }) => UserID)
  return resolvePeople(ids.length || instance.ProjectInfo_ID ? ids : [leaderIDs.head], instance)
}

/** Whether the step asks a leader of the applicant for consent, and for nothing else. */
export const asksLeader = ({ Memberes, IsWhetherToStamp, TaskForm, SysCustomizeTable_ID, BranchType }: Step): boolean =>
  Memberes.length > 0 &&
  Memberes.every(({ UserID }) => isLeader(UserID)) &&
  !(IsWhetherToStamp || TaskForm || SysCustomizeTable_ID || BranchType === 1)

function isPresent(userID: string, application: Application): boolean {
  const user = users.find(userID)
  return user !== undefined && isColleague(user, application)
}

export function mayDecide({ StepType, Members }: Task, application: Application, user: User): boolean {
  const { ProjectInfo_ID = '', ApplyUserID } = application
  if (StepType !== stepTypes.approval && StepType !== stepTypes.start) return false
  if (!Members.length) return user.ID !== ApplyUserID && isInProject(user, ProjectInfo_ID)
  if (Members.some(({ UserID }) => UserID === user.ID)) return isColleague(user, application)
  // If all approvers have left since, the organisation's owner takes their place.
  return isCreator(user, application.Organization_ID) && !Members.some(({ UserID }) => isPresent(UserID, application))
}

/** Returns a step with its placeholders replaced, for pages that show it before it begins. */
export const withPeople = (step: Step, application: Application): Step => ({
  ...step,
  Memberes: resolvePeople(
    step.Memberes.map(({ UserID }) => UserID),
    application
  )
})

/** Returns the IDs without empty ones. Throws if somebody isn't in the organisation or the project: requests can contain any ID. */
export function checkColleagues(ids: unknown, { Organization_ID, ProjectInfo_ID }: Application): string[] {
  const chosen = [ids].flat().filter(id => id && id !== noID) as string[]
  const isHere = (user: User) => isInOrganisation(user, Organization_ID) || isInProject(user, ProjectInfo_ID ?? '')
  return chosen.map(id => {
    const user = users.find(String(id))
    return isLeader(id) || (user && isHere(user)) ? id : throwHttpError('所选人员不在该组织或项目中')
  })
}

/**
 * Throws if the template doesn't offer the chosen approvers. Applicants can't choose themselves either; they only stay approvers if the
 * template names them and none of its other approvers was removed.
 */
function check(step: Step, chosen: string[], application: Application): void {
  const usual = approversOf(step, application).map(({ UserID }) => UserID)
  const others = parseList<Person>(step.Alternativeuser).map(({ UserID }) => UserID)
  const isAmong = (ids: string[]) => chosen.every(id => ids.includes(id))
  if (!step.IsReplaceUser && !isAmong(usual)) throwHttpError(`“${step.StepName}”的审批人由流程指定，不能更换`)
  if (step.IsReplaceUser && others.length && !isAmong([...usual, ...others])) throwHttpError(`所选人员不能审批“${step.StepName}”`)
  const mayStay = usual.includes(application.ApplyUserID) && usual.every(id => chosen.includes(id))
  if (chosen.includes(application.ApplyUserID) && !mayStay) throwHttpError('不能选择申请人审批自己的申请')
}

/** Returns the approvers that a request has chosen, by step. */
export function choices(Executor: unknown, steps: Step[], application: Application): Record<string, string[]> {
  const sent = Array.isArray(Executor) ? (Executor as Fields[]) : []
  return Object.fromEntries(
    steps.flatMap(step => {
      const chosen = checkColleagues(sent.find(({ StepID }) => StepID === step.StepID)?.Executor, application)
      if (!chosen.length) return []
      check(
        step,
        resolvePeople(chosen, application).map(({ UserID }) => UserID),
        application
      )
      return [[step.StepID, chosen]]
    })
  )
}
