/** Fills an empty database, so that a new user can log in and look around. */
import { together } from '../rows'
import { storeFiles } from './files'
import { storeOrganisations } from './organisations'
import { storeHomeMenu, storeProjectMenu } from './projectMenu'
import { buildingProjects, storeProjects } from './projects'
import { siteRecords } from './site'
import { siteOf } from './site/site'

export const seed = (): void =>
  together(() => {
    storeFiles()
    storeOrganisations()
    storeProjects()
    for (const { ID } of buildingProjects) storeProjectMenu(ID)
    storeHomeMenu(buildingProjects[1]?.ID ?? '', '现场动态', '巡视', '安全质量问题', '旁站', '项目资料', '会议纪要', '周报月报')
    for (const project of buildingProjects.slice(0, 3)) for (const write of siteRecords) write(siteOf(project))
  })
