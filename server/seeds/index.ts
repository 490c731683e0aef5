/** Fills an empty database, so that a new user can log in and look around. */
import { projectMenu } from '../areas/menus'
import { timeText } from '../clock'
import { organisationMembers, organisations, personText, projectMembers, projects, type User, users } from '../people'
import { newID, table, together } from '../rows'
import { addAccount } from '../sessions'

function person(login: string, UserName: string, Phone: string): User {
  const user = users.insert('', { ID: newID(), UserName, Phone })
  addAccount(login, 'demo123', user.ID)
  return user
}

export const seed = (): void =>
  together(() => {
    const admin = person('admin', '周明远', '13800000001')
    const site = person('site', '陈立', '13800000002')
    const boss = person('boss', '林静', '13800000003')

    const organisation = organisations.insert('', { ID: newID(), Name: '岩帆工程咨询有限公司', CreatedBy: admin.ID }).ID
    const project = projects.insert(organisation, {
      ID: newID(),
      Name: '滨江科创中心一期',
      Organization_ID: organisation,
      ProjectType: 0,
      ProjectStatus: 1,
      Province: '浙江省',
      City: '杭州市',
      Area: '滨江区',
      AdminName: admin.UserName,
      ConsultationType: '全过程咨询',
      CreatedBy: admin.ID,
      CreatedUserInfo: personText(admin),
      CreatedTime: timeText(Date.now())
    }).ID
    for (const { ID: UserID } of [admin, site, boss]) {
      organisationMembers.insert(organisation, { ID: newID(), UserID })
      projectMembers.insert(project, { ID: newID(), UserID })
    }

    const group = newID()
    const entry = (Sort: number, Name: string, ModuleKey: string, Url: string) => ({
      ID: newID(),
      Sort,
      Name,
      ModuleKey,
      Url,
      Token: newID()
    })
    const nodes = { ParentName: '质量安全', SysProjectNave_Parent_ID: group }
    projectMenu.insert(project, { ...entry(0, '质量安全', 'NAV_SUPERVISION', '#'), SysProjectNave_ID: group })
    for (const item of [
      entry(1, '旁站', 'PROJECT_SIDESTATION', '/WorkSpace/ProjectSideStation'),
      entry(2, '巡视', 'PROJECT_VISITSG', '/WorkSpace/ProjectVisitsg'),
      entry(3, '安全质量问题', 'PROJECT_QSINDEX', '/WorkSpace/ProjectQSIndex')
    ])
      projectMenu.insert(project, { ...item, ...nodes, SysProjectNave_ID: newID() })

    for (let i = 1; i <= 30; i++) {
      table('ProjectSideStation').insert(project, {
        ID: newID(),
        ProjectInfo_ID: project,
        Name: `三号楼${i}层混凝土浇筑`,
        Code: `PZ-${String(i).padStart(3, '0')}`,
        SiteOperation: '梁板混凝土浇筑',
        SiteOperationSituation: '浇筑连续，振捣密实',
        Label: JSON.stringify(['混凝土', i % 2 ? '夜间' : '白天']),
        AuditStatus: i % 6,
        CreatedTime: timeText(Date.now() - (30 - i) * 86_400_000),
        CreatedBy: site.ID,
        CreatedUserInfo: personText(site)
      })
    }
  })
