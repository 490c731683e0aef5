/** The people on each project, and their companies. */
import { personText } from '../people'
import { table } from '../rows'
import { at, stableId } from './make'
import { accounts, company, departOf, type Name, peopleOf, positions, userByName } from './people'
import { buildingProjects, mainProject } from './projects'

/** The role of a company, its parent, and its people. The first one is its head. */
type Depart = [name: string, part: string, parent: string | undefined, members: Name[]]

/**
 * A parent is given by its name in this list. Its ID is computed from that name and not looked up,
 * so the spelling must match and the parent must have people wherever its child has.
 */
const departs: Depart[] = [
  [company, '咨询单位', undefined, ['何志强', '石明远']],
  ['监理项目部', '', company, ['王建国', '李慧敏', '冯雨晴']],
  ['土建监理组', '', '监理项目部', ['赵文博', '丁卫东', '郑海涛']],
  ['机电监理组', '', '监理项目部', ['吴振宇']],
  ['安全监理组', '', '监理项目部', ['孙晓燕']],
  ['造价咨询组', '', company, ['陈思远', '许静怡', '唐佳颖']],
  ['招标代理组', '', company, ['林若溪', '罗子昂']],
  ['临溪建工集团有限公司', '总承包单位', undefined, ['周立群', '马超群', '胡晓明', '田家兴', '江海波']],
  ['云岭钢结构工程有限公司', '钢结构分包', '临溪建工集团有限公司', ['彭刚', '贺小龙']],
  ['澄江幕墙装饰有限公司', '幕墙分包', '临溪建工集团有限公司', ['葛春来']],
  ['望山建筑设计研究院', '设计单位', undefined, ['汪思齐', '傅雅琴']]
]

/** The smaller projects have only the necessary people. */
const everywhere: Name[] = [...Object.values(accounts), '周立群', '郑海涛', '胡晓明']

function storeTeam({ ID: project, client, admin, begun }: (typeof buildingProjects)[number]): void {
  // The main project takes everyone. Others take their admin, the people in `everywhere` and those
  // of the client.
  const isHere = (name: Name) => project === mainProject || name === admin || everywhere.includes(name) || departOf(name) === client
  const CreatedBy = userByName('何志强')
  const common = { ProjectInfo_ID: project, CreatedBy: CreatedBy.ID, CreatedUserInfo: personText(CreatedBy) }
  // An ID depends only on project and name, so later rows can refer to a role or department
  // without reading it back.
  const add = (entity: string, name: string, fields: object) =>
    table(entity).insert(project, { ID: stableId(project, name), ...common, ...fields })

  const all: Depart[] = [[client, '建设单位', undefined, peopleOf(client)], ...departs]
  const here = all.flatMap(([, , , members]) => members.filter(isHere))
  // Several people can hold the same position, and the set keeps its ID from being inserted twice.
  for (const role of new Set(here.map(name => positions[name]))) add('ProjectRole', role, { Name: role })
  for (const [turn, [name, part, parent, people]] of all.entries()) {
    const members = people.filter(isHere)
    // The head is the first person present: if only 郑海涛 passes in 土建监理组, he becomes its
    // supervisor.
    const [first] = members
    if (!first) continue
    // A `begun` of 5 gives 30, one of 40 gives 50. The minutes follow the list: the client gets
    // 09:10, the last entry 09:21.
    const CreatedTime = at(Math.max(begun, 20) + 10, `09:${10 + turn}`)
    add('ProjectDepart', name, {
      Name: name,
      CompanyName: part,
      Position: positions[first],
      Supervisor: first,
      Supervisor_ID: userByName(first).ID,
      Parent: parent ? { ID: stableId(project, parent), Name: parent } : null,
      CreatedTime
    })
    // The role exists already, because `here` was filtered by the same test.
    for (const member of members)
      add('ProjectMember', member, {
        UserID: userByName(member).ID,
        Projectepart_ID: stableId(project, name),
        ProjectRole_ID: stableId(project, positions[member]),
        CreatedTime
      })
  }
}

export function storeTeams(): void {
  for (const project of buildingProjects) storeTeam(project)
}
