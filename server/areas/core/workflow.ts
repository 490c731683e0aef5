/** Approval templates, approval instances, and the decisions of users. */
import { parseRecord } from '@/entities/json'
import { workflowTypes } from '@/entities/workflow'
import { type RequestContext, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { isInOrganisation, isInProject, mayEnter, organisationsOf, projects, type User } from '../../people'
import { select } from '../../select'
import { withPeople } from '../../workflow/approvers'
import { giveBack, reject, returnSteps, revoke } from '../../workflow/back'
import { markInProgress, storeShownTask } from '../../workflow/claim'
import { agree } from '../../workflow/flow'
import { approvalOf, type Instance, instances, type Template, templates } from '../../workflow/model'
import { findRecord } from '../../workflow/records'
import { stampsOf } from '../../workflow/stamps'
import { start } from '../../workflow/start'
import { createStepGraph } from '../../workflow/stepGraph'
import { countOf, detail, listed, maySee, shownStep, shownTemplate } from '../../workflow/view'
import { ownProjects } from './projects'

const newestFirst = 'Sort desc,CreatedTime desc'

const shownTemplates = (rows: Template[], call: RequestContext) => select(rows, call, undefined, newestFirst).shown.map(shownTemplate)

/** The organisation in the request, or that of the project in the request. */
function templatesHere({ user, query }: RequestContext): Template[] {
  const place = (query('ProjectID') || query('orzID') || '').toLowerCase()
  if (!isInProject(user, place) && !isInOrganisation(user, place)) throwHttpError('项目内不存在该用户', 403)
  return templates.all(projects.scopeOf(place) ?? place)
}

/** The steps that the approval of a record would have, with their approvers. The summary contains the record's ID. */
function stepsFor({ user, body, template }: RequestContext & { template: string }) {
  const found = templates.find(template)
  const Organization_ID = templates.scopeOf(template) ?? ''
  const isHere = isInOrganisation(user, Organization_ID) || ownProjects(user, Organization_ID).length > 0
  if (!found || !isHere) return throwHttpError('该审批流程不存在', 404)
  const ID = String(parseRecord(body.JsonData)?.ID ?? '')
  const about = found.TableNames?.map(name => findRecord(name, ID)).find(Boolean)
  // The steps depend on the record's fields, such as its amount.
  const record = about && mayEnter(user, about.scope) ? about.record : {}
  return createStepGraph(found, record).steps.map(step => shownStep(withPeople(step, { ApplyUserID: user.ID, Organization_ID })))
}

function findInstance(id: string, user: User): Instance {
  const found = instances.find(id)
  return found && maySee(found, user) ? found : throwHttpError('该审批不存在', 404)
}

/** Returns the approval for a response, and stores which task the user was shown. */
function showInstance(found: Instance, user: User) {
  storeShownTask(found, user)
  return detail(found, user)
}

/** Finds an approval by its record, or the latest one of a project. Returns nothing for records without an approval. */
export const approvalAbout = (id: string): Instance | undefined =>
  approvalOf(id) ?? instances.all('').findLast(({ ProjectInfo_ID }) => ProjectInfo_ID === id)

function ofRecord({ user, about }: RequestContext & { about: string }) {
  const found = approvalAbout(about)
  return found && maySee(found, user) ? showInstance(found, user) : null
}

type Decision = (found: Instance, user: User, sent: RequestContext['body']) => Instance
const deciding =
  (decide: Decision) =>
  ({ user, body, id }: RequestContext & { id: string }) =>
    detail(decide(findInstance(id, user), user, body), user)

export default [
  service('SystemWorkFlowTemplate', {
    GET: call =>
      shownTemplates(
        organisationsOf(call.user).flatMap(({ ID }) => templates.all(ID)),
        call
      ),
    /** For records without a menu entry. */
    'GET NotNavToken': call =>
      shownTemplates(
        templatesHere(call).filter(({ NavToken, Enabled, WorkFlowType }) => !NavToken && Enabled && WorkFlowType === workflowTypes.record),
        call
      ),
    'GET {menu}/Get': call =>
      shownTemplates(
        templatesHere(call).filter(({ NavToken }) => NavToken === call.menu),
        call
      ),
    'POST TemplateStep/{template}': stepsFor
  }),
  service('SystemWorkFlowInstance', {
    GET: call => listed(call).rows,
    'GET Count': countOf,
    'GET Instance/{about}': ofRecord,
    'GET {id}': ({ user, id }) => showInstance(findInstance(id, user), user),
    'GET {id}/TaskRead': ({ user, id }) => detail(markInProgress(findInstance(id, user), user), user),
    'GET {id}/ReturnGet/{task}': ({ user, id, task }) =>
      returnSteps(findInstance(id, user), task).map(({ StepID, StepName }) => ({ StepID, StepName })),
    POST: call => detail(start(call, call.body), call.user),
    'POST {id}/Next': deciding(agree),
    'POST {id}/Reject': deciding(reject),
    'POST {id}/Cancel': deciding(revoke),
    'POST {id}/ReturnBy/{task}': ({ user, body, id, task }) => detail(giveBack(findInstance(id, user), user, task, body), user)
  }),
  /** One page of a list, with the total count. */
  service('UserCenter', {
    'GET Instance': call => {
      const { rows: Data, count: Count } = listed(call)
      return { Data, Count }
    }
  }),
  service('GetDepartStamp', { GET: ({ user, scope }) => stampsOf(user, scope) })
]
