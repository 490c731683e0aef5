/** Hazard sources and inspection points. The links are stored with the points, and returned with both. */
import { number } from '@/entities/codecs'
import { hazardSource } from '@/entities/hazardSource'
import { inspection, inspectionPoint } from '@/entities/inspection'
import { area } from '../../area'
import { throwHttpError } from '../../httpError'
import { keepFor } from '../../links'
import { type Row, table } from '../../rows'

interface Hazard extends Row {
  Name: string
}
interface Point extends Row {
  Name: string
  PointType: number
  ProjectHazardSourceIDs?: string[]
  ProjectInspectionPointQSProblems_ID?: string[]
}
interface Issue extends Row {
  Title: string
}

export const hazards = table<Hazard>(hazardSource.name)
export const points = table<Point>(inspectionPoint.name)
const issues = table<Issue>('ProjectQS')
const inspections = table(inspection.name)

/**
 * The PointType of a daily point. It is compared strictly, so it relies on the number codec in the
 * fields of the points, which turns a sent "0" into 0.
 */
const daily = 0

/**
 * The default covers a point without a list, which watches nothing.
 */
const watches = ({ ProjectHazardSourceIDs = [] }: Point, hazard: string): boolean => ProjectHazardSourceIDs.includes(hazard)
const pointsOf = (hazard: string, scope: string) => points.all(scope).filter(point => watches(point, hazard))

/** Returns the IDs of linked records, which a request can leave out. Throws for anything but a list. */
function linked(ids?: string[] | null): string[] {
  // Null and a missing value both become an empty list, so a saved point has a list in any case.
  const list = ids ?? []
  return Array.isArray(list) ? list : throwHttpError('关联内容填写有误')
}

/**
 * Makes the wanted points the complete set for this hazard. If A and B are linked and B and C are
 * wanted, A loses the link, B stays as it is and C gains it. Only points of the project are
 * visited, so other IDs have no effect.
 */
function setPoints(hazard: string, wanted: string[], scope: string): void {
  for (const point of points.all(scope)) {
    const { ID, PointType, ProjectHazardSourceIDs = [] } = point
    const isWanted = wanted.includes(ID)
    // Points whose link is already right aren't written.
    if (isWanted === watches(point, hazard)) continue
    if (isWanted && PointType === daily) throwHttpError(`“${point.Name}”是日常巡检点，不能关联危险源`)
    // The hazard is taken out first and then appended, so it can't be listed twice and the order
    // of the others stays.
    const others = ProjectHazardSourceIDs.filter(id => id !== hazard)
    points.update(ID, { ProjectHazardSourceIDs: isWanted ? [...others, hazard] : others })
  }
}

export default [
  area(hazards, {
    fields: hazardSource.fields,
    guard: keepFor([inspections, 'ProjectHazardSource_ID', '巡检记录'], [table(issues.entity), 'ProjectHazardSource_ID', '质量安全问题']),
    // Only the links: other changes of the points don't concern the hazard.
    parts: ({ ID }, scope) => pointsOf(ID, scope).map(({ ID }) => ({ ID })),
    computed: {
      // Computed at each reading from the lists of the points, so a renamed point shows its new
      // name here at once.
      ProjectInspectionPoints: ({ ID }, { scope }) => pointsOf(ID, scope).map(({ ID, Name }) => ({ ID, Name })),
      ProjectInspectionPointIDs: ({ ID }, { scope }) => pointsOf(ID, scope).map(point => point.ID)
    },
    // An empty list removes all links of the hazard, while a request without the list leaves them
    // alone. Nothing is returned for the hazard itself, because its links live in the points.
    beforeSave({ ID }, { body, scope }) {
      if (Array.isArray(body.ProjectInspectionPointIDs)) setPoints(ID, body.ProjectInspectionPointIDs, scope)
      return undefined
    }
  }),
  area(points, {
    fields: { ...inspectionPoint.fields, PointType: number },
    guard: keepFor([inspections, 'ProjectInspectionPoint_ID', '巡检记录']),
    computed: {
      // IDs whose hazard is no longer found in the project are skipped, so the result can be
      // shorter than the stored list.
      ProjectHazardSources: ({ ProjectHazardSourceIDs = [] }, { scope }) =>
        ProjectHazardSourceIDs.flatMap(id => hazards.find(id, scope) ?? []).map(({ ID, Name }) => ({ ID, Name })),
      // Each issue is wrapped in an object of its own, unlike the hazards above.
      ProjectInspectionPointQSProblems: ({ ProjectInspectionPointQSProblems_ID: linked = [] }, { scope }) =>
        linked.flatMap(id => issues.find(id, scope) ?? []).map(({ ID, Title }) => ({ ProjectQSProblem: { ID, Title } }))
    },
    // Hazards sent with a daily point are dropped without an error, and turning a point into a
    // daily one clears its links. From the side of the hazard, setPoints refuses the same link
    // with a message.
    beforeSave: ({ PointType, ProjectHazardSourceIDs, ProjectInspectionPointQSProblems_ID }) => ({
      ProjectHazardSourceIDs: PointType === daily ? [] : linked(ProjectHazardSourceIDs),
      ProjectInspectionPointQSProblems_ID: linked(ProjectInspectionPointQSProblems_ID)
    })
  })
]
