/** Quality and safety issues. The creator publishes them to the responsible users, who reply, and reviews the replies. */
import { answerStates, issueStates } from '@/entities/issue'
import { area, type RequestContext, withChildren, withoutGuard } from '../../area'
import { removeWithChildren } from '../../children'
import { throwHttpError } from '../../httpError'
import { projects } from '../../people'
import { type Row, table } from '../../rows'
import { checkColleagues } from '../../workflow/approvers'
import { projectMenu } from '../core/menus'
import { notify } from '../core/notices'

interface Issue extends Row {
  Title?: string
  QSType?: string
  AuditStatus: number
  CreatedBy: string
  CreatedTime: string
  QSProblemMembers?: { UserID: string }[]
}
interface Answer extends Row {
  ProjectQSProblem_ID: string
  AuditStatus: number
  CreatedBy: string
}

export const issues = table<Issue>('ProjectQS')
const answers = table<Answer>('QSFeedback')

/**
 * Returns true for a draft and throws otherwise. It serves as the guard of the area and as the
 * first check of publishing, each with its own message.
 */
const mustBeDraft = ({ AuditStatus }: Issue, message: string) => AuditStatus === issueStates.draft || throwHttpError(message, 409)

/** The message contains the menu entry of the issue, so that it opens the right page. */
function tellMembers({ user, scope, body }: RequestContext, { ID, Title, QSProblemMembers = [] }: Issue): void {
  // The request names the menu entry by its token.
  const entry = projectMenu.all(scope).find(({ Token }) => Token === body.navtoken)
  // Users who make themselves responsible get no message about their own action.
  const others = QSProblemMembers.map(({ UserID }) => UserID).filter(id => id !== user.ID)
  // Without a menu entry or other members no message is sent. The issue has been published by then
  // and stays so.
  if (!entry || !others.length) return
  notify(user, scope, others, {
    Title: `${user.UserName}发布了问题「${Title}」，请按期限整改`,
    RecordID: ID,
    Module: JSON.stringify(entry),
    ModuleInfo: JSON.stringify({ ID })
  })
}

/**
 * All checks come before the update, so a refused request leaves the draft as it was. The messages
 * are sent last and use the updated record, because it holds the members chosen in this request.
 */
function publish({ record, ...call }: RequestContext & { record: Issue }) {
  const { user, scope, body, shown } = call
  mustBeDraft(record, '该问题已经发布，无需重复发布')
  // A request without a deadline stores null, replacing one that the draft may have had.
  const { Deadline = null, QSProblemMembers } = body as { Deadline?: string; QSProblemMembers?: Issue['QSProblemMembers'] }
  if (!Array.isArray(QSProblemMembers) || !QSProblemMembers.length) throwHttpError('请选择责任人')
  const memberIDs = QSProblemMembers.map(({ UserID }) => UserID)
  checkColleagues(memberIDs, { ProjectInfo_ID: scope, Organization_ID: projects.scopeOf(scope) ?? '', ApplyUserID: user.ID })
  const published = issues.update(record.ID, { Deadline, QSProblemMembers, AuditStatus: issueStates.published } as Partial<Issue>)
  tellMembers(call, published)
  return shown(published)
}

/**
 * Accepts an issue in whichever state but completed, also one without a passed reply.
 */
function complete({ record, shown }: RequestContext & { record: Issue }) {
  if (record.AuditStatus === issueStates.completed) throwHttpError('该问题已经完成，无需重复完成!', 409)
  return shown(issues.update(record.ID, { AuditStatus: issueStates.completed }))
}

/**
 * The guard limits changes to drafts. Publishing and completing are exempt from it and check the
 * state themselves, since completing has to work after publication.
 */
const issueArea = area(issues, {
  readOnly: true,
  // The check returns a boolean, which void discards: the guard signals a refusal only by
  // throwing.
  guard: issue => void mustBeDraft(issue, '仅未发布的问题可以修改！'),
  relations: { ProjectHazardSource: table('HazardSource') },
  children: [[answers, 'ProjectQSProblem_ID']],
  /** Lists use other field names for the people than a single issue. */
  computed: { ProjectQSProblemMembers: ({ QSProblemMembers = [] }) => QSProblemMembers },
  actions: {
    'GET {ID}/GetQSProblemOnly': ({ record, shown }) => shown(record),
    'POST CreateQSProblem': ({ create }) => create(),
    'PUT {ID}/EditQSProblem': ({ record, change }) => change(record),
    'POST {ID}/PostQSProblem': withoutGuard(publish),
    'POST {ID}/PassQSProblem': withoutGuard(withChildren(complete)),
    'DELETE {ID}/DelQSProblem': withoutGuard(({ record }) => {
      removeWithChildren(issues, record)
      return record
    })
  }
})

/** If all replies are rejected, the responsible users have to reply again. */
function updateState(id: string): void {
  // Replies are stored under their issue. With one rejected and one waiting, the issue stays
  // answered; once the second is rejected too, it returns to published. The same happens if no
  // reply is left. A completed issue isn't touched.
  const hasAnswer = answers.all(id).some(({ AuditStatus }) => AuditStatus !== answerStates.rejected)
  if (issues.find(id)?.AuditStatus === issueStates.answered && !hasAnswer) issues.update(id, { AuditStatus: issueStates.published })
}

/** For a new reply: marks the issue as answered. Only the responsible users can reply, and only again after a rejection. */
function markAnswered({ user, scope }: RequestContext, old?: Answer) {
  // Editing an existing reply changes neither its link nor the state of the issue.
  if (old) return undefined
  // Replies are an area under the issues, so the scope here is the ID of the issue and not of a
  // project.
  const issue = issues.find(scope) ?? throwHttpError('该问题不存在或已被删除', 404)
  // Passed replies count as well as waiting ones. Only a rejected reply makes room for a new one
  // by the same user.
  const isWaiting = ({ CreatedBy, AuditStatus }: Answer) => CreatedBy === user.ID && AuditStatus !== answerStates.rejected
  if (!issue.QSProblemMembers?.some(({ UserID }) => UserID === user.ID)) throwHttpError('只有责任人可以反馈', 403)
  if (answers.all(scope).some(isWaiting)) throwHttpError('您的反馈正在等待检验或已通过', 409)
  // The first reply moves the issue on. When a second member replies, it is already answered and
  // isn't written again.
  if (issue.AuditStatus === issueStates.published) issues.update(scope, { AuditStatus: issueStates.answered })
  // Taken from the address, so the reply belongs to the issue under which it was sent.
  return { ProjectQSProblem_ID: scope }
}

/**
 * Lets authors change their own replies until these are reviewed. Ownership is checked first, so
 * others get a 403 whatever the state of the reply.
 */
function mustBeOwnAndWaiting({ CreatedBy, AuditStatus }: Answer, { user }: RequestContext): void {
  if (CreatedBy !== user.ID) throwHttpError('只能修改自己的反馈', 403)
  if (AuditStatus !== answerStates.waiting) throwHttpError('该反馈已检验，不能修改', 409)
}

const answerArea = area(answers, {
  under: issues,
  beforeSave: (_, call, old) => markAnswered(call, old),
  guard: mustBeOwnAndWaiting,
  actions: {
    'POST {ID}/RegQSProblemFeedback': withoutGuard(({ record, user, scope, query }) => {
      // The review skips the guard above, because the reviewer is the creator of the issue and
      // needn't be the author of the reply.
      if (issues.find(scope)?.CreatedBy !== user.ID) throwHttpError('只有问题的创建人可以检验反馈', 403)
      if (record.AuditStatus !== answerStates.waiting) throwHttpError('该反馈已检验', 409)
      // Only the exact text "true" passes the reply. Another value, or none, rejects it.
      const reviewed = answers.update(record.ID, { AuditStatus: query('isPass') === 'true' ? answerStates.passed : answerStates.rejected })
      // Must follow the update, because it reads the stored states of the replies.
      updateState(scope)
      return reviewed
    }),
    'DELETE {ID}': ({ record, scope }) => {
      // The reply has to be gone before the state is worked out. If it was the only one, the issue
      // returns from answered to published.
      answers.remove(record.ID)
      updateState(scope)
      return record
    }
  }
})

export default [issueArea, answerArea]
