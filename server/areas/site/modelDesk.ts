/** Endpoints that only the desktop's model page uses: adjusted elements, codes of elements, and the steps of issues. */
import { parseList } from '@/entities/json'
import { area, plainAreas, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { findPerson, personText, users } from '../../people'
import { type Row, table } from '../../rows'
import { linkedTo } from '../../viewer/links'
import { issues } from './issues'

interface Answer extends Row {
  CreatedBy: string
  CreatedTime: string
  Content?: string
  AnnexFile?: unknown
}
const answers = table<Answer>('QSFeedback')
const codes = table<Row & { Category?: string }>('QRCodeCustom')
const tasks = table<Row & { RelationComponent?: string }>('ProjectOther')

const adjustments = table('ProjectModelComponentAdjust')

const issueOf = (scope: string, id: string) => issues.find(id.toLowerCase(), scope) ?? throwHttpError('该问题不存在', 404)

/** The responsible users of an issue, with their replies. */
function participants(scope: string, issue: string) {
  const issueAnswers = answers.all(issue)
  return parseList<{ UserID: string }>(issueOf(scope, issue).QSProblemMembers).map(({ UserID }) => {
    const answer = issueAnswers.findLast(({ CreatedBy }) => CreatedBy === UserID)
    const { UserName = '' } = users.find(UserID) ?? {}
    return {
      ID: UserID,
      ParticipatingParties: JSON.stringify({ UserID, UserName }),
      ReplyUser: JSON.stringify(answer ? findPerson(UserID) : {}),
      FinishTime: answer?.CreatedTime ?? null,
      Content: answer?.Content ?? '',
      AnnexFile: answer?.AnnexFile ?? '[]'
    }
  })
}

export default [
  // Newest first, because it covers the others.
  area(adjustments, { actions: { GET: ({ scope, shown }) => adjustments.all(scope).toReversed().map(shown) } }),
  ...plainAreas('QRCodeComponent'),
  // Drawings have a second endpoint for their pins on the model.
  area(table('ProjectCadDrawing'), { address: 'ProjectDarwingStart', readOnly: true }),
  service('Global', {
    'GET QRCodeInfo/Tags': ({ scope }) => [...new Set(codes.all(scope).flatMap(({ Category }) => Category || []))]
  }),
  service('ProjectTask', {
    'GET Component': ({ scope, query }) => linkedTo(tasks.all(scope), query('ComID'), query('ModelID'))
  }),
  service('BasicTaskFlow', {
    /** An issue has a single step: from its creator to the responsible users. */
    'GET record/{issue}': ({ scope, issue }) => {
      const { ID, Title, CreatedBy, CreatedTime, AuditStatus } = issueOf(scope, issue)
      const creator = users.find(CreatedBy)
      return [{ ID, Name: Title, AuditStatus, CreatedTime, CreatedUserInfo: creator ? personText(creator) : '{}' }]
    },
    'GET {issue}/Participant': ({ scope, issue }) => participants(scope, issue.toLowerCase())
  })
]
