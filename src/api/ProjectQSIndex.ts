/** Quality and safety issues and their feedback. */
import { count, del, done, get, maybeRecord, post, postAction, put, rows } from './endpoint'

/**
 * In the list and the count, `id` is the project's ID. From the detail down to the deletion the
 * project is `projectID`, and `id` is the issue, or `ID` when editing it.
 */
export const getIssueList = get('/api/Pro/{id}/ProjectQS', rows)
export const getIssueListCount = get('/api/Pro/{id}/ProjectQS/Count', count)
export const getIssueDetail = get.bare('/api/Pro/{projectID}/ProjectQS/{id}/GetQSProblemOnly')
export const CreateQSProblem = post('/api/Pro/{projectID}/ProjectQS/CreateQSProblem')
export const EditQSProblem = put('/api/Pro/{projectID}/ProjectQS/{ID}/EditQSProblem')
export const PostQSProblem = post('/api/Pro/{projectID}/ProjectQS/{id}/PostQSProblem', done)
export const PassQSProblem = postAction('/api/Pro/{projectID}/ProjectQS/{id}/PassQSProblem', done)
export const deleteIssue = del('/api/Pro/{projectID}/ProjectQS/{id}/DelQSProblem')

/** The ID after /Pro/ is that of the issue; `problemId` is the ID of the feedback. */
export const QSFeedback = get.bare('/api/Pro/{id}/QSFeedback', rows)
/**
 * The issue goes by `ID` here, but by `ProjectQSProblem_ID` when feedback is changed, where `ID`
 * is the feedback itself.
 */
export const subQSFeedback = post.anyState('/api/Pro/{ID}/QSFeedback', maybeRecord)
export const editQSProblemFeedback = put('/api/Pro/{ProjectQSProblem_ID}/QSFeedback/{ID}')
export const delectQSProblemFeedback = del('/api/Pro/{id}/QSFeedback/{problemId}')
/**
 * Shares its path with the call below; only the fixed `isPass` differs, false to turn the feedback
 * down and true to accept it.
 */
export const RegQSProblemFeedback = post.bare('/api/Pro/{id}/QSFeedback/{problemId}/RegQSProblemFeedback?isPass=false')
export const agreeQSProblemFeedback = post.bare('/api/Pro/{id}/QSFeedback/{problemId}/RegQSProblemFeedback?isPass=true')
