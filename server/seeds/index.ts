/** Fills an empty database, so that a new user can log in and look around. */
import { together } from '../rows'
import { attendance, customForms, officeApprovals, projectApprovals, punches, workflowTemplates } from './approvals'
import { contractRecords } from './contracts'
import { documentRecords } from './documents'
import { storeFiles } from './files'
import { businessLines } from './lines'
import { formTemplates, meetingRecords } from './meetings'
import { storeMessages } from './messages'
import { officeBasics, officeRecords, systemSettings } from './office'
import { storeOrganisations } from './organisations'
import { companyID, subsidiaryID } from './people'
import { approvalTemplates, progressRecords } from './progress'
import { storeHomeMenu, storeProjectMenu } from './projectMenu'
import { buildingProjects, mainProject, storeProjects } from './projects'
import { storeQrCodes } from './qrCodes'
import { siteRecords } from './site'
import { assessmentTemplates } from './site/assessments'
import { measurementTemplates } from './site/measurements'
import { siteOf } from './site/site'
import { storeTeams } from './teams'

export const seed = (): void =>
  together(() => {
    storeFiles()
    storeOrganisations()
    storeProjects()
    storeTeams()
    for (const { ID } of buildingProjects) storeProjectMenu(ID)
    storeHomeMenu(buildingProjects[1]?.ID ?? '', '现场动态', '巡视', '安全质量问题', '旁站', '项目资料', '会议纪要', '周报月报')
    const sites = buildingProjects.slice(0, 3).map(siteOf)
    for (const site of sites) {
      for (const write of [...siteRecords, ...progressRecords, ...meetingRecords, ...documentRecords]) write(site)
      for (const write of contractRecords) write(site)
    }
    storeQrCodes(mainProject)
    approvalTemplates()
    formTemplates()
    measurementTemplates()
    assessmentTemplates()

    systemSettings()
    for (const organisation of [companyID, subsidiaryID]) for (const write of officeBasics) write(organisation)
    for (const write of officeRecords) write(companyID)
    for (const write of businessLines) write()

    workflowTemplates()
    attendance()
    punches()
    for (const site of sites) projectApprovals(site)
    officeApprovals()
    customForms()
    storeMessages(sites)
  })
