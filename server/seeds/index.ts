/** Fills an empty database, so that a new user can log in and look around. */
import { projectMenu } from '../areas/currentUser'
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
    projectMenu.insert(project, {
      ID: newID(),
      Name: '质量安全',
      Url: '#',
      ModuleKey: 'NAV_SUPERVISION',
      Token: newID(),
      Sort: 0,
      SysProjectNave_ID: group,
      SysProjectNave_Parent_ID: null
    })
    for (const [Sort, [Name, ModuleKey, folder]] of [
      ['旁站', 'PROJECT_SIDESTATION', 'ProjectSideStation'],
      ['巡视', 'PROJECT_VISITSG', 'ProjectVisitsg'],
      ['安全质量问题', 'PROJECT_QSINDEX', 'ProjectQSIndex']
    ].entries()) {
      projectMenu.insert(project, {
        ID: newID(),
        Name: Name ?? '',
        ModuleKey,
        Url: `/WorkSpace/${folder}`,
        Token: newID(),
        Sort: Sort + 1,
        ParentName: '质量安全',
        SysProjectNave_ID: newID(),
        SysProjectNave_Parent_ID: group
      })
    }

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
