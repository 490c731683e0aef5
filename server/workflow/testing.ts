/** Helpers for tests of approvals: a project with two members, templates, and decisions sent as the app sends them. */
import { type ApprovalInstance, stepTypes, workflowTypes } from '@/entities/workflow'
import { type Caller, startServer } from '../testing'

export const project = '11111111-2222-4333-8444-555555555555'
/** The menu entry of the records with approvals. */
export const menu = 'a1111111-2222-4333-8444-555555555555'
export const approvals = '/api/SystemWorkFlowInstance'
/**
 * The address contains the project, so these records belong to it.
 */
export const stations = `/api/Pro/${project}/ProjectSideStation`

export interface Answer extends ApprovalInstance {
  Message?: string
}
export interface Step {
  StepID: string
  StepName: string
}

/**
 * The ID doubles as the name, so histories, `Next` and NextStep_ID all use the same text. `more`
 * is spread last and can replace the type or the approvers.
 */
export const createStep = (StepID: string, people: Caller[], more: object = {}): Step => ({
  StepID,
  StepName: StepID,
  ...{ StepType: stepTypes.approval, Memberes: people.map(({ UserID }) => ({ UserID, UserName: '' })) },
  ...more
})

export const openApproval = (who: Caller, path: string) => who.get<Answer>(path)

/** Decides the task that the page has just shown. Resolves to the new state, or to the error message. */
export async function decide(who: Caller, path: string, action: string, body: object = {}): Promise<string | number> {
  await openApproval(who, path)
  const { data } = await who.call<Answer>('POST', `${path}/${action}`, body)
  // An answer with a message is an error, so the message takes precedence over the state.
  return data.Message ?? data.InstanceAuditStatus
}

/**
 * The tasks arrive as JSON text within the answer. A task named 经理 with status 3 becomes '经理3'.
 */
export const readHistory = async (who: Caller, path: string): Promise<string[]> =>
  (JSON.parse((await openApproval(who, path)).WorkFlowInstanceTasks) as { TaskName: string; TaskStatus: number }[]).map(
    ({ TaskName, TaskStatus }) => `${TaskName}${TaskStatus}`
  )

/**
 * Reads the state from the record itself, which shows whether the approval has carried its outcome
 * over.
 */
export const stateOf = async (who: Caller, record: string) => (await who.get<{ AuditStatus: number }>(`${stations}/${record}`)).AuditStatus
/**
 * Level 0 makes `opID` a project rather than an organisation. The large page keeps an approval
 * from being pushed off it by those of other tests.
 */
export const listApprovals = async (who: Caller, type: number) =>
  (await who.get<Answer[]>(approvals, { type: String(type), level: '0', opID: project, take: '100' })).map(({ InstanceID }) => InstanceID)

/** `site` reports to `boss`; `admin` owns the organisation. */
export async function setUpApprovals() {
  const server = await startServer()
  const { addAccount } = await import('../sessions')
  const [admin, site, boss] = [await server.logIn('admin'), await server.logIn('site'), await server.logIn('boss')]
  const { organisationMembers } = server.people
  server.addProject(project, site, boss)
  // The update needs the ID of the membership row, which differs from the user's ID.
  const place = organisationMembers.all(admin.OrzID).find(({ UserID }) => UserID === site.UserID)
  organisationMembers.update(place?.ID ?? '', { DirectSuperior_ID: boss.UserID } as object)

  // Writes straight to the table, past the checks of the API. `row` must not bring its own ID: it
  // would override the new one, which is what gets returned.
  const insert = (entity: string, scope: string, row: object): string => {
    const ID = server.rows.newID()
    server.rows.table(entity).insert(scope, { ID, ...row })
    return ID
  }
  /** Adds a user to the organisation but not to the project, and logs them in. */
  async function addMember(UserName: string) {
    const { ID } = server.people.users.insert('', { ID: server.rows.newID(), UserName })
    organisationMembers.insert(admin.OrzID, { ID: server.rows.newID(), UserID: ID })
    // The account has to exist before the login that follows.
    addAccount(UserName, 'demo123', ID)
    return server.logIn(UserName)
  }
  // The organisation is given both as the scope of the row and as a field. `more` can override the
  // usual values, for instance to disable the template.
  const template = (Steps: Step[], more: object = {}): string => {
    const usual = {
      TemplateName: '审批',
      NavToken: null,
      Enabled: true,
      Sort: 0,
      WorkFlowType: workflowTypes.record,
      CreatedTime: '',
      TableNames: ['ProjectSideStations']
    }
    return insert('SystemWorkFlowTemplate', admin.OrzID, { ...usual, Organization_ID: admin.OrzID, Steps, ...more })
  }
  /** Adds a record as `site`, and starts its approval. */
  async function startApproval(steps: Step[], more: object = {}, fields: object = {}) {
    // `fields` go into the stored record and `more` into the request, so a test can make the two
    // contradict each other. Creating both as `site` makes it the applicant.
    const { data: record } = await site.call<{ ID: string }>('POST', stations, { Name: '一号楼', ...fields })
    const request = {
      TableName: 'ProjectSideStations',
      PrimaryKeyValue: record.ID,
      WorkFlowTemplate_ID: template(steps),
      InstanceName: '一号楼旁站',
      JsonData: JSON.stringify({ 工程名称: '一号楼', 合同金额: '¥1,200,000.00', ID: record.ID }),
      ProjectType: 0,
      Level: 0,
      NavToken: menu,
      HideData: '{"href":"x"}',
      ...more
    }
    const { data, status } = await site.call<Answer>('POST', approvals, request)
    // After a refusal, `data` holds the message but no InstanceID, so `path` is only usable if the
    // approval was started.
    return { ...data, status, record: record.ID, request, path: `${approvals}/${data.InstanceID}` }
  }
  return { server, admin, site, boss, addMember, insert, template, startApproval }
}
