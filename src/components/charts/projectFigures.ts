/** What a project's home and its dashboards both show. The cards report failed requests themselves. */
import { getContractPayment, getProjectDynamic, ProjectQSbyLevel, ProjectQSbySubProject } from '@/api/commons'
import { readPost } from '@/entities/dynamic'
import { guid, where } from '@/utils/where'

const quiet = { quiet: true }

/** For a new project, the server returns zeros for each type. */
const hasFigures = (rows: readonly object[]) => rows.some(row => Object.values(row).some(value => typeof value === 'number' && value !== 0))

export async function loadPayments(project: string) {
  const rows = await getContractPayment({ where: where`ProjectInfo_ID=${guid(project)}` }, quiet)
  return hasFigures(rows) ? rows : []
}

/** The safety issues by level, and the quality issues by the kind of work. */
export async function loadIssues(projectID: string) {
  const lists = await Promise.all([
    ProjectQSbyLevel({ projectID, where: where`QSType=${'安全'}` }, quiet),
    ProjectQSbySubProject({ projectID, where: where`QSType=${'质量'}` }, quiet)
  ])
  return lists.some(hasFigures) ? lists : []
}

/** The latest posts of a category. */
export async function loadPosts(project: string, category: string) {
  const newest = { where: where`DynamicCategory=${category}`, order: 'CreatedTime desc', take: 10 }
  return (await getProjectDynamic({ ProjectInfo_ID: project, ...newest }, quiet)).map(readPost)
}
