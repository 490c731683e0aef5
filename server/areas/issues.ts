/** Quality and safety issues: published to those who are to mend them, answered by these, reviewed by the issue's creator. */
import { area, type Call } from '../area'
import { refuse } from '../refusal'
import { type Row, table } from '../rows'

/**
 * `AuditStatus` holds one of the numbers in `issueStates`, and `QSProblemMembers` may be absent,
 * so readers of it need a default or `?.`.
 */
interface Issue extends Row {
  AuditStatus: number
  CreatedBy: string
  QSProblemMembers?: { UserID: string }[]
}
interface Answer extends Row {
  ProjectQSProblem_ID: string
  AuditStatus: number
  CreatedBy: string
}

/**
 * An issue becomes answered through `answer`, while passing or rejecting an answer leaves the
 * issue's state alone. Only `complete` sets 3.
 */
const issueStates = { draft: 0, published: 1, answered: 2, completed: 3 }
const answerStates = { waiting: 0, passed: 3, rejected: 4 }

const issues = table<Issue>('ProjectQS')
const answers = table<Answer>('QSFeedback')

/**
 * Gives `true` for a draft, so that a handler can chain its own work with `&&`; in any other state
 * `refuse` ends the call.
 */
const onlyDraft = ({ AuditStatus }: Issue, message: string) => AuditStatus === issueStates.draft || refuse(message)

function publish({ record, body, shown }: Call & { record: Issue }) {
  onlyDraft(record, '该问题已经发布，无需重复发布')
  // A `Deadline` that isn't sent is written as null.
  const { Deadline = null, QSProblemMembers } = body as { Deadline?: string; QSProblemMembers?: Issue['QSProblemMembers'] }
  if (!QSProblemMembers?.length) refuse('请选择责任人')
  return shown(issues.update(record.ID, { Deadline, QSProblemMembers, AuditStatus: issueStates.published } as Partial<Issue>))
}

function complete({ record, shown }: Call & { record: Issue }) {
  if (record.AuditStatus === issueStates.completed) refuse('该问题已经完成，无需重复完成!')
  return shown(issues.update(record.ID, { AuditStatus: issueStates.completed }))
}

const issueArea = area(issues, {
  readOnly: true,
  relations: { ProjectHazardSource: table('HazardSource') },
  /** Lists name the same people otherwise than a single issue does. */
  computed: { ProjectQSProblemMembers: ({ QSProblemMembers = [] }) => QSProblemMembers },
  actions: {
    'GET {ID}/GetQSProblemOnly': ({ record, shown }) => shown(record),
    'POST CreateQSProblem': ({ create }) => create(),
    'PUT {ID}/EditQSProblem': ({ record, change }) => onlyDraft(record, '仅未发布的问题可以修改！') && change(record),
    'POST {ID}/PostQSProblem': publish,
    'POST {ID}/PassQSProblem': complete,
    'DELETE {ID}/DelQSProblem': ({ record }) => {
      // Answers are stored with the issue's ID as their scope, which is why `record.ID` finds
      // them. They go before the issue they belong to.
      for (const { ID } of answers.all(record.ID)) answers.remove(ID)
      issues.remove(record.ID)
      return record
    }
  }
})

/** Only those who are to mend the issue answer it, and again only after a rejection. */
function answer({ user, scope }: Call, old?: Answer) {
  // `scope` is the ID of the issue here, because the area of answers lies `under` issues.
  const issue = issues.find(scope)
  // An edit has an `old` answer and needs none of the checks for a new one.
  if (!issue || old) return undefined
  // Includes passed answers as well: states 0 and 3 block another answer, 4 doesn't. Someone with
  // answers 4 and 0 is refused, someone with only 4 may answer again.
  const isWaiting = ({ CreatedBy, AuditStatus }: Answer) => CreatedBy === user.ID && AuditStatus !== answerStates.rejected
  if (!issue.QSProblemMembers?.some(({ UserID }) => UserID === user.ID)) refuse('只有责任人可以反馈', 403)
  if (answers.all(scope).some(isWaiting)) refuse('您的反馈正在等待检验或已通过')
  // Comes after both refusals, so that a refused answer doesn't move the issue. Only 1 becomes 2;
  // a completed issue stays at 3.
  if (issue.AuditStatus === issueStates.published) issues.update(scope, { AuditStatus: issueStates.answered })
  return { ProjectQSProblem_ID: scope }
}

const answerArea = area(answers, {
  under: issues,
  beforeSave: (_, call, old) => answer(call, old),
  guard: ({ CreatedBy, AuditStatus }, { user }) => {
    if (CreatedBy !== user.ID) refuse('只能修改自己的反馈', 403)
    if (AuditStatus !== answerStates.waiting) refuse('该反馈已检验，不能修改')
  },
  actions: {
    'POST {ID}/RegQSProblemFeedback': ({ record, user, scope, query }) => {
      if (issues.find(scope)?.CreatedBy !== user.ID) refuse('只有问题的创建人可以检验反馈', 403)
      if (record.AuditStatus !== answerStates.waiting) refuse('该反馈已检验')
      // Only the exact text `true` passes. Any other value, or none, rejects the answer, after
      // which its author may send a new one.
      return answers.update(record.ID, { AuditStatus: query('isPass') === 'true' ? answerStates.passed : answerStates.rejected })
    }
  }
})

export const issueAreas = [issueArea, answerArea]
