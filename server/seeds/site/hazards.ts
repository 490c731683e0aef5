/*
 * Stores the site's list of hazards and lets other records refer to them. The table of hazards is
 * gone through twice, with another spot the second time. Some spots come from the calendar when
 * the module loads, and others are fixed. hazardID computes an ID from the index instead of
 * searching for it, and returns null for no index or for a hazard that the site lacks. Index 0 is
 * valid, so it compares with undefined.
 */
import { placesOf } from '../calendar'
import { has, type Site, seedSiteRecords } from '../fill'
import { pickCyclic, stableId } from '../make'

type Gravity = '一般危险源' | '较大危险源' | '重大危险源'

/**
 * The value of works is more than a label: 钢结构工程 also decides who is responsible on the main site,
 * so both places must be changed together.
 */
interface Hazard {
  name: string
  spots: string[]
  works: string
  accident: string
  measures: string
  gravity: Gravity
}

/**
 * The position in this list is part of a hazard's identity. Moving or inserting an entry changes
 * what an index given to hazardID stands for, and a new length shifts the whole second round.
 */
const hazards: Hazard[] = [
  {
    name: '高支模坍塌',
    spots: placesOf('高支模'),
    works: '模板工程及支撑体系',
    accident: '坍塌、高处坠落',
    measures: '方案经专家论证；搭设后分级预压；浇筑时专人监测架体沉降，作业面限载。',
    gravity: '重大危险源'
  },
  {
    name: '深基坑失稳',
    spots: placesOf('支撑拆除'),
    works: '基坑工程',
    accident: '坍塌、淹溺',
    measures: '分层分段开挖，限时支撑；每日监测位移和轴力，达到报警值立即停挖回填。',
    gravity: '重大危险源'
  },
  {
    name: '塔式起重机倾覆',
    spots: ['1 号', '2 号'],
    works: '起重机械安装使用',
    accident: '起重伤害、物体打击',
    measures: '限位每班试验；群塔高差不小于 2 m；六级以上大风停止吊装。',
    gravity: '重大危险源'
  },
  {
    name: '吊装坠落',
    spots: placesOf('钢屋盖'),
    works: '钢结构工程',
    accident: '起重伤害、高处坠落',
    measures: '吊装区域警戒，双机抬吊统一指挥；就位后先临时固定再摘钩。',
    gravity: '重大危险源'
  },
  {
    name: '临边洞口防护缺失',
    spots: placesOf('屋面防水'),
    works: '主体结构',
    accident: '高处坠落',
    measures: '洞口定型盖板，临边设两道横杆和挡脚板；拆除须经安全员签字。',
    gravity: '较大危险源'
  },
  {
    name: '连墙件缺失',
    spots: ['2号楼外架', '3号楼外架'],
    works: '脚手架工程',
    accident: '坍塌、高处坠落',
    measures: '两步三跨设置连墙件，每层验收挂牌；随拆随补，严禁先拆后架。',
    gravity: '较大危险源'
  },
  {
    name: '施工升降机坠落',
    spots: ['2号楼', '3号楼'],
    works: '起重机械安装使用',
    accident: '高处坠落',
    measures: '防坠器每三个月试验一次；层门联锁；超载报警有效。',
    gravity: '较大危险源'
  },
  {
    name: '动火作业',
    spots: ['屋面卷材热熔', '钢结构焊接'],
    works: '防水及钢结构工程',
    accident: '火灾、灼烫',
    measures: '一级动火审批，清除 10 m 内可燃物；专人看火，收工后留守 30 分钟。',
    gravity: '较大危险源'
  },
  {
    name: '有限空间作业',
    spots: ['集水井', '室外检查井'],
    works: '给排水工程',
    accident: '中毒和窒息',
    measures: '先通风、再检测、后作业；井口专人监护，配备三脚架和呼吸器。',
    gravity: '较大危险源'
  },
  {
    name: '临时用电',
    spots: ['钢筋加工场', '地下室照明'],
    works: '临时用电工程',
    accident: '触电、火灾',
    measures: '三级配电两级保护，地下室用 36 V 安全电压；电工每日巡查并记录。',
    gravity: '一般危险源'
  },
  {
    name: '材料超高堆放',
    spots: ['东门材料场', '砌块堆场'],
    works: '文明施工',
    accident: '物体打击、坍塌',
    measures: '钢管堆高不超过 1.2 m，砌块不超过 2 m；坑边 2 m 内禁止堆载。',
    gravity: '一般危险源'
  },
  {
    name: '圆盘锯无防护',
    spots: ['木工棚', '裙房木工点'],
    works: '模板工程',
    accident: '机械伤害',
    measures: '安装分料器和防护罩，持证操作；停机断电后清理。',
    gravity: '一般危险源'
  },
  {
    name: '夜间车辆冲突',
    spots: ['北门出入口', '场内环路'],
    works: '土方及材料运输',
    accident: '车辆伤害',
    measures: '限速 5 km/h，人车分流；夜间设专人指挥和反光标志。',
    gravity: '一般危险源'
  }
]

/** Returns the ID of a hazard by its index, if the site has this hazard. */
export const hazardID = (site: Site, turn: number | undefined): string | null =>
  turn !== undefined && has(site, turn) ? stableId(site.project, 'hazard', turn) : null

export default (site: Site): void =>
  seedSiteRecords(site, 'HazardSource', '危险源管理', hazards.length * 2, ({ turn, daysAgo, place, pick }) => {
    const hazard = pick(hazards)
    // Turns 1, 5, 9 and so on are not yet under control, and their ControlledTime stays empty.
    const IsControlled = turn % 4 !== 1
    // The ID must be built exactly as in hazardID, or links to hazards would lead nowhere. With 13
    // hazards, turns 0 to 12 take the first spot and turns 13 to 25 the second; a list with one
    // spot repeats it. The week lies between 1 and 5: 7 days ago gives 1 + 2 = 3.
    return {
      ID: stableId(site.project, 'hazard', turn),
      Name: place(pickCyclic(hazard.spots, Math.floor(turn / hazards.length))) + hazard.name,
      PartProject: hazard.works,
      HiddenTrouble: hazard.accident,
      ControlMeasures: hazard.measures,
      IsControlled,
      ControlledTime: IsControlled ? `进场后第 ${1 + (daysAgo % 5)} 周` : '',
      HazardCategory: hazard.gravity,
      UserName: site.isMain && hazard.works === '钢结构工程' ? '彭刚' : pickCyclic(['田家兴', '马超群'], turn)
    }
  })
