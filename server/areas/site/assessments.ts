/** Monthly assessments. Each template can be used once a month; its score is the sum of its items. */
import { type AssessItem, type AssessTemplate, assessment } from '@/entities/assessment'
import { sumOf } from '@/entities/numbers'
import { area } from '../../area'
import { throwHttpError } from '../../httpError'
import { keepFor } from '../../links'
import { projects } from '../../people'
import { type Row, table, withIDs } from '../../rows'

/**
 * An assessment belongs to a month through ProjectSaveAssessVersion_ID and carries its items
 * inside the record, in the form that its template has them.
 */
interface Assessment extends Row {
  Name: string
  ProjectSaveAssessVersion_ID: string
  ProjectSaveAssessDetails?: AssessTemplate['ProjectSaveAssessDetails']
}
interface Template extends Row, AssessTemplate {
  AssessType: number
}

const months = table('ProjectSaveAssessVersion')
const assessments = table<Assessment>(assessment.name)
/** Each organisation has its own templates. */
const templates = table<Template>('ProjectSaveAssessTemplate')

/** Whether a score is below 0 or above the item's full score. */
const isImpossible = ({ CurrentScore, TotalScore }: AssessItem): boolean =>
  Number(CurrentScore) < 0 || Number(CurrentScore) > Number(TotalScore)

export default [
  area(months, { order: 'CreatedTime desc', guard: keepFor([table(assessment.name), 'ProjectSaveAssessVersion_ID', '考核记录']) }),
  area(assessments, {
    fields: assessment.fields,
    computed: {
      // The total is derived from the items on reading, so it can't disagree with them. A record
      // without items counts as an empty list.
      CurrentScore: ({ ProjectSaveAssessDetails: items = [] }) => sumOf(items.map(({ CurrentScore }) => CurrentScore))
    },
    beforeSave({ Name, ProjectSaveAssessVersion_ID: month, ProjectSaveAssessDetails: items = [] }, { scope }, old) {
      // The month is looked up within the project, so one from another project is refused too.
      if (!months.find(month, scope)) throwHttpError('请选择考核月份')
      const isTaken = assessments.all(scope).some(other => other.ProjectSaveAssessVersion_ID === month && other.Name === Name)
      // Only new assessments are checked, since an edited one would find itself under the same
      // name and month.
      if (!old && isTaken) throwHttpError('相同考核每月只能一次！')
      const ProjectSaveAssessDetails = withIDs<AssessItem>(items)
      // With a full score of 10, both 0 and 10 pass, while -1 and 10.5 are refused. An item
      // without a score passes, because comparisons with NaN are false.
      if (ProjectSaveAssessDetails.some(isImpossible)) throwHttpError('每项得分应在0和满分之间')
      return { ProjectSaveAssessDetails }
    },
    actions: {
      'GET Template': ({ scope, query }) =>
        templates
          .all(projects.scopeOf(scope))
          .filter(({ AssessType }) => AssessType === Number(query('AssessType') ?? 0))
          .map(({ Name, Sort, ProjectSaveAssessDetails }) => ({ Name, Sort, ProjectSaveAssessDetails }))
    }
  })
]
