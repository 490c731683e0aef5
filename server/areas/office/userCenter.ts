/** The user's notices in OA mode, and the stages that they work on. */
import { type RequestContext, service } from '../../area'
import { stagesOf } from '../../lineProjects/menu'
import { isInProject, organisationsOf, projects } from '../../people'
import { table } from '../../rows'
import { select } from '../../select'

const notices = table('OrzProjectNotification')

/**
 * Applies the request's conditions to rows that were already gathered. Count is the number of
 * matching rows, not the length of Works, which holds just the shown ones.
 */
const works = <T extends object>(rows: T[], call: RequestContext) => {
  const found = select(rows as never[], call)
  return { Works: found.shown, Count: found.matching.length }
}

/** The user's stages in the projects of one business line. */
const stages = (line: number) => (call: RequestContext) =>
  works(
    projects
      .all()
      .filter(({ ID, ProjectType }) => ProjectType === line && isInProject(call.user, ID))
      .flatMap(({ ID, Name }) =>
        stagesOf(ID)
          .filter(({ UserID }) => UserID === call.user.ID)
          .map(stage => ({ ...stage, ProjectName: Name, ProjectInfo_ID: ID, Organization_ID: projects.scopeOf(ID) }))
      ),
    call
  )

/**
 * Notices are stored by organisation, so those of the user's organisations are joined before
 * selection; filters and Count then cover the whole list. The numbers given to stages are compared
 * strictly with ProjectType, so they must stay numbers.
 */
export default service('CostUserCenter', {
  'GET GetOrzProjectNotification': call =>
    works(
      organisationsOf(call.user).flatMap(({ ID }) => notices.all(ID)),
      call
    ),
  'GET GetCostProjectWorks': stages(1),
  'GET GetBidProjectWorks': stages(2),
  'GET GetTenderProjectWorks': stages(3),
  'GET GetPInProjectWorks': stages(4)
})
