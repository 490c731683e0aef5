/**
 * Creates the demo data of an empty database, so that a new user can log in and look around.
 *
 * Every file in these folders is loaded. Its default export is a function that stores the demo data of a group of pages, or a list of such
 * functions:
 *
 *   site/    (site: Site) => void           for each of three building sites, usually with `seedSiteRecords` from fill.ts
 *   office/  (organisation: string) => void
 *   lines/   () => void                     for a business line, with its projects: see line.ts
 *
 * Code that several of these files share is in their folder `parts`. The approvals of records are defined in approvals/kinds.ts. Use
 * `stableId` for the ID of a record to which others refer.
 */
import '../areas'
import { modulesIn } from '../modules'
import { runInTransaction } from '../transaction'
import {
  storeAttendance,
  storeCustomForms,
  storeOfficeApprovals,
  storeProjectApprovals,
  storePunches,
  storeWorkflowTemplates
} from './approvals'
import { archiveOldRecords } from './archived'
import { storeFiles } from './files'
import { type Site, siteOf } from './fill'
import { storeMessages } from './messages'
import { storeOfficeMenus } from './officeMenu'
import { storeOfficeSettings, storeSystemSettings } from './officeSettings'
import { storeOrganisations } from './organisations'
import { companyID, subsidiaryID } from './people'
import { storeHomeMenu, storeProjectMenu } from './projectMenu'
import { buildingProjects, mainProject, storeProjects } from './projects'
import { storeQrCodes } from './qrCodes'
import { storeTeams } from './teams'

type Write<T extends unknown[]> = (...about: T) => void

async function writers<T extends unknown[]>(folder: string): Promise<Write<T>[]> {
  const modules = modulesIn(new URL(folder, import.meta.url)).map(async file => {
    const { default: write } = (await import(`./${folder}/${file}.ts`)) as { default?: Write<T> | Write<T>[] }
    return write ?? Promise.reject(new Error(`server/seeds/${folder}/${file}.ts has no default export`))
  })
  return (await Promise.all(modules)).flat()
}

const siteRecords = await writers<[Site]>('site')
const officeRecords = await writers<[string]>('office')
const businessLines = await writers<[]>('lines')

export const seed = (): void =>
  runInTransaction(() => {
    storeFiles()
    storeOrganisations()
    storeProjects()
    storeTeams()
    // The last project starts in some months. Nobody has set up its menu yet.
    for (const { ID } of buildingProjects.slice(0, -1)) storeProjectMenu(ID)
    storeHomeMenu(buildingProjects[1]?.ID ?? '', '现场动态', '巡视', '安全质量问题', '旁站', '项目资料', '会议纪要', '周报月报')
    const sites = buildingProjects.slice(0, 3).map(siteOf)
    for (const site of sites) {
      for (const write of siteRecords) write(site)
      archiveOldRecords(site)
    }
    storeQrCodes(mainProject)

    storeSystemSettings()
    for (const organisation of [companyID, subsidiaryID]) {
      storeOfficeMenus(organisation)
      storeOfficeSettings(organisation)
    }
    for (const write of officeRecords) write(companyID)
    for (const write of businessLines) write()

    storeWorkflowTemplates()
    storeAttendance()
    storePunches()
    for (const site of sites) storeProjectApprovals(site)
    storeOfficeApprovals()
    storeCustomForms()
    storeMessages(sites)
  })
