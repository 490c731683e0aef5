/*
 * Fills a site's inspection points and the records of visits to them from one table of points. The
 * first seeding makes two rounds of points, by day and by night, and the second makes visits that
 * refer back to the day round. The two share no stored state: a visit finds its point because
 * pointID derives the same ID from project and turn. Hazards and quality issues are linked in the
 * same way, through IDs derived from an index.
 */
import { placeOf } from '../calendar'
import { attachmentsJson, type FileKey } from '../files'
import { type Site, seedSiteRecords } from '../fill'
import { pickCyclic, stableId } from '../make'
import { hazardID } from './hazards'

/** 0 is for daily rounds, 1 for hazards, 2 for both. */
type PointType = 0 | 1 | 2

interface Point {
  name: string
  type: PointType
  remark: string
  /**
   * Indexes that hazardID turns into IDs. The first one is also the hazard named in the point's
   * visit records, so the order matters.
   */
  hazards: number[]
  seen: string
  photos: FileKey[]
}

const points: Point[] = [
  {
    name: '1 号塔机基础',
    type: 2,
    remark: '雨后增加一次积水检查',
    hazards: [2],
    seen: '基础无积水，地脚螺栓无松动，垂直度 2.1 ‰。',
    photos: ['aerial']
  },
  { name: '钢筋加工场', type: 0, remark: '', hazards: [], seen: '原材分类挂牌，切断机防护罩完好，地面无油污。', photos: ['bars'] },
  { name: '标准养护室', type: 0, remark: '', hazards: [], seen: '温度 20.4 ℃，湿度 96 %，试块编号清楚。', photos: ['cubes'] },
  { name: '工人生活区', type: 0, remark: '每周三检查用电和食堂', hazards: [], seen: '宿舍无私拉电线，食堂留样齐全。', photos: [] },
  {
    name: '东区车库冠梁',
    type: 1,
    remark: '每日 9:00 前读取位移监测点',
    hazards: [1, 14],
    seen: '桩顶位移累计 11.2 mm，速率 0.3 mm/d，未达预警。',
    photos: ['pit']
  },
  {
    name: `${placeOf('高支模', 0)}高支模区`,
    type: 1,
    remark: '浇筑期间每小时一次',
    hazards: [0],
    seen: '架体最大沉降 4 mm，水平杆扣件力矩 45 N·m。',
    photos: ['props']
  },
  {
    name: '2号楼外架四至六层',
    type: 2,
    remark: '大风后复查连墙件',
    hazards: [5],
    seen: '连墙件齐全，脚手板满铺，一处密目网破损已更换。',
    photos: ['facade']
  },
  {
    name: placeOf('屋面防水', 0),
    type: 2,
    remark: '动火期间全程看守',
    hazards: [4, 7],
    seen: '临边防护完整，灭火器 6 具在有效期内。',
    photos: ['roof']
  },
  { name: '地下室照明线路', type: 1, remark: '', hazards: [9], seen: '36 V 安全电压，线路架空，接头绝缘良好。', photos: ['deck'] },
  { name: '东门材料场', type: 0, remark: '', hazards: [], seen: '钢管堆高 1.1 m，砌块堆高 1.8 m，消防通道畅通。', photos: ['brick'] },
  {
    name: '东区车库集水井',
    type: 1,
    remark: '下井前检测气体并登记',
    hazards: [8],
    seen: '氧含量 20.7 %，硫化氢未检出，监护人在位。',
    photos: ['pit']
  },
  { name: '大剧院吊装区', type: 1, remark: '', hazards: [3, 16], seen: '警戒线完整，吊索具外观无断丝，风速 4 级。', photos: ['hero'] },
  { name: '2号楼施工升降机', type: 1, remark: '', hazards: [6], seen: '层门联锁有效，载重 1.6 t，未超载。', photos: ['facade'] }
]

/**
 * The turn is the position within both rounds, so 0 is the first point by day and 13 the same
 * point by night.
 */
const pointID = (project: string, turn: number): string => stableId(project, 'inspection point', turn)

export default function inspectionPoints(site: Site): void {
  seedSiteRecords(site, 'ProjectInspectionPoint', '巡检', points.length * 2, ({ turn }) => {
    const point = pickCyclic(points, turn)
    // With 13 points there are 26 turns. Turns 13 to 25 repeat the texts and differ by ID and name
    // suffix.
    const isSecond = turn >= points.length
    // The first four points each link to the issue with the same turn. The key 'issue' has to
    // match the one used in issues.ts, or the link leads nowhere.
    return {
      ID: pointID(site.project, turn),
      Name: point.name + (isSecond ? '（夜间）' : ''),
      Remark: point.remark,
      PointType: point.type,
      Category: '质量',
      ProjectState: 0,
      AnnexFile: attachmentsJson(...point.photos),
      Documents: '[]',
      ProjectHazardSourceIDs: point.hazards.map(hazard => hazardID(site, hazard)).filter(Boolean),
      ProjectInspectionPointQSProblems_ID: turn < 4 ? [stableId(site.project, 'issue', turn)] : []
    }
  })
  seedSiteRecords(site, 'ProjectInspectionPointRecord', '巡检', 30, ({ turn }) => {
    // Wraps the 30 visits onto the 13 day points, so turn 13 is a second visit to point 0. Night
    // points get no visits.
    const at = turn % points.length
    const { name, type, hazards, seen, photos } = pickCyclic(points, at)
    // Undefined for a point without hazards, and passed on to hazardID as such.
    const [hazard] = hazards
    // A point of type 2 alternates between 0 and 1 by turn. As 13 is odd, its next visit gets the
    // other value: the tower crane base has 0 at turn 0 and 1 at turn 13.
    return {
      ProjectInspectionPoint_ID: pointID(site.project, at),
      ProjectHazardSource_ID: hazardID(site, hazard),
      InspectionType: type === 2 ? turn % 2 : type,
      Address: name,
      Description: seen,
      AnnexFile: attachmentsJson(...photos)
    }
  })
}
