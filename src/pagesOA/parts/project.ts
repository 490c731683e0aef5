/** The project that a page of a business line shows. */
import { GetProjectProgress, GetZJProjectList } from '@/api/FilterProject'
import type { Query } from '@/runtime/address'
import { openPage } from '@/runtime/stack'
import { type Line, type LineName, lines } from '@/shapes/line/lines'
import { type LineProject, projectState } from '@/shapes/line/project'
import type { PageContext } from '@/shapes/pageContext'
import type { BarAction } from '@/shapes/sheet/sheet'
import { handed } from '@/store/handed'
import { mayBeStored } from '@/utils/request'
import { guid, where } from '@/utils/where'

/** Returns the project's row that the list has passed on as a handover record. */
function listedProject(line: LineName, at: PageContext): LineProject | undefined {
  const { key }: Line = lines[line]
  return key && handed<LineProject>(key, at.project)
}

async function fetchProject(line: LineName, at: PageContext): Promise<LineProject | undefined> {
  const { type } = lines[line]
  const filter = type === lines.cost.type ? where`ID=${guid(at.project)}` : where`ProjectInfo.ID=${guid(at.project)}`
  const { data } = await GetZJProjectList({ Organization_ID: at.organisation, projectType: type, where: filter, take: 1, skip: 0 })
  return data[0]
}

/** For projects without a row. */
const onlyNamed = ({ project, query }: PageContext): LineProject => ({ ID: project, Name: query.projectName ?? '' })

/**
 * Fetches the project's current row in the list of OA mode. Offline, or if the server doesn't find it by the project's ID, the row is used
 * with which the list has opened the page.
 */
export async function projectNow(line: LineName, at: PageContext): Promise<LineProject> {
  const listed = listedProject(line, at)
  try {
    return (await fetchProject(line, at)) ?? listed ?? onlyNamed(at)
  } catch (error) {
    if (listed && mayBeStored(error)) return listed
    throw error
  }
}

/**
 * The project with its name, code and department, for pages whose own records don't have them. A page that was opened from a message fetches
 * it.
 */
export const projectOf = async (line: LineName, at: PageContext): Promise<LineProject> =>
  listedProject(line, at) ?? (await fetchProject(line, at)) ?? onlyNamed(at)

/** The same row in the list of progress, with a column for each stage. */
export async function progressOf(at: PageContext): Promise<LineProject> {
  const known = handed<LineProject>('ProgressInfos')
  if (known?.ProjectInfo_ID === at.project) return known
  const query = { Organization_ID: at.organisation, where: where`ProjectInfo.ID=${guid(at.project)}`, code: '', FilterFlag: '' }
  const { data } = await GetProjectProgress({ ...query, take: 1, skip: 0 })
  return data[0] ?? onlyNamed(at)
}

/** Opens the home page of a project from its row. */
export const intoProject = (page: string, more?: (project: LineProject) => Query): BarAction<LineProject> => ({
  text: '进入项目',
  run: (project, at) =>
    openPage(page, { ProjectInfo_ID: at.project, Organization_ID: at.organisation, projectName: project.Name, ...more?.(project) })
})

/** The home page of a cost project also shows its progress. */
export const withStatus = ({ CostStatus }: LineProject): Query => ({ CostStatus: projectState.show(CostStatus) })
