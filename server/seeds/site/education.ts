/*
 * Stores the safety talks that teams hold before work, drawn from a table of briefings. It sets
 * its own times, so that two talks fall on each day.
 */
import { attachmentsJson, type FileKey } from '../files'
import { type Site, seedSiteRecords } from '../fill'
import { at, dateDaysAgo } from '../make'

const briefings: [title: string, team: string, people: number, remark: string, photo: FileKey][] = [
  ['顶板浇筑班前安全教育', '混凝土班组', 24, '强调泵管区域禁止站人，夜间照明不足处不作业。', 'pour'],
  ['高支模搭设安全交底', '架子工班组', 16, '全员系挂双钩安全带，工具放入工具袋。', 'props'],
  ['屋面动火作业教育', '防水班组', 9, '现场演示灭火器使用，收工后留守 30 分钟。', 'roof'],
  ['钢筋加工机械操作教育', '钢筋班组', 31, '新进场 5 人完成三级教育后上岗。', 'bars'],
  ['钢桁架吊装班前会', '钢结构安装班组', 18, '统一指挥信号，六级以上大风停止吊装。', 'aerial'],
  ['砌筑作业平台使用教育', '砌筑班组', 14, '平台限载 270 kg，移动时人员下架。', 'brick'],
  ['有限空间作业专项教育', '机电班组', 8, '演练一次窒息救援，禁止盲目施救。', 'pit'],
  ['木工机械操作教育', '木工班组', 27, '圆盘锯装好防护罩再开机，木屑每班清理。', 'deck']
]

export default (site: Site): void =>
  seedSiteRecords(site, 'TeamEducation', '班前教育', 32, ({ turn, pick }) => {
    const [Title, Team, taught, Remark, photo] = pick(briefings)
    // Two teams on every day, before their shift.
    const daysAgo = Math.floor(turn / 2)
    // Turns 0 and 1 are today at 07:10 and 06:50, and turns 2 and 3 are yesterday at the same
    // times. The later talk has the even turn, so the turns run from new to old. The time and
    // TrainDate share daysAgo and thus name the same day.
    return {
      at: at(daysAgo, turn % 2 ? '06:50' : '07:10'),
      Title,
      Team,
      Number: taught,
      Remark,
      TrainDate: dateDaysAgo(daysAgo),
      AnnexFile: attachmentsJson(photo)
    }
  })
