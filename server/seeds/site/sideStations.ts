import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { at, pickCyclic } from '../make'
import { people, units } from '../people'

interface Work {
  name: string
  places: [string, string, string]
  operation: string
  situation: string
  problem: string
  labels: string[]
  photos: FileKey[]
}

const works: Work[] = [
  {
    name: '顶板混凝土浇筑',
    places: ['3号楼地下室', '2号楼五层', '1号楼三层'],
    operation: 'C35 P8 梁板混凝土浇筑，汽车泵两台，分两班连续作业',
    situation: '泵送浇筑，分层振捣，实测坍落度 180 mm，留置标养试块 2 组、同条件试块 1 组。',
    problem: '后台等料约 25 分钟，已督促搅拌站加派车辆，未形成冷缝。',
    labels: ['主体结构', '混凝土'],
    photos: ['pour', 'deck', 'pourOrder']
  },
  {
    name: '外墙防水卷材铺贴',
    places: ['1号楼地下一层西侧', '3号楼地下二层北侧', '2号楼地下一层南侧'],
    operation: '基层处理、附加层及 4 mm 厚改性沥青卷材热熔满粘',
    situation: '基层干燥，阴阳角已做圆弧，搭接宽度 100 mm，封边严密。',
    problem: '两处管根附加层宽度不足，当场返工并复查合格。',
    labels: ['防水', '隐蔽工程'],
    photos: ['roof']
  },
  {
    name: '土钉墙注浆',
    places: ['基坑东侧第四段', '基坑北侧第二段', '基坑东侧第三段'],
    operation: '土钉成孔、置筋及水泥浆二次注浆',
    situation: '水灰比 0.5，注浆压力 0.5 MPa，孔口返浆后稳压 3 分钟。',
    problem: '无。',
    labels: ['基坑'],
    photos: ['pit', 'pitPlan']
  },
  {
    name: '后浇带混凝土浇筑',
    places: ['3号楼与裙房之间', '2号楼地下二层 7 轴', '1号楼底板 C 轴'],
    operation: 'C40 微膨胀混凝土浇筑，两侧凿毛并安装止水钢板',
    situation: '接缝冲洗干净、无积水，振捣密实，浇筑后即覆盖保湿养护。',
    problem: '局部止水钢板焊缝不连续，补焊后同意浇筑。',
    labels: ['主体结构', '防水'],
    photos: ['pour', 'rebar']
  },
  {
    name: '钢屋盖高强螺栓终拧',
    places: ['大剧院主桁架 2 至 5 轴', '大剧院主桁架 6 至 9 轴', '南侧连廊'],
    operation: 'M24 大六角头高强度螺栓初拧、复拧和终拧',
    situation: '扳手已标定，终拧扭矩 760 N·m，抽查 12 个节点全部合格。',
    problem: '一处螺栓外露丝扣不足两扣，已更换。',
    labels: ['钢结构', '高处作业'],
    photos: ['facade', 'hero']
  },
  {
    name: '回填土分层夯实',
    places: ['1号楼西侧肥槽', '2号楼北侧肥槽', '室外管沟东段'],
    operation: '素土分层回填，每层虚铺 250 mm，蛙式打夯机夯实',
    situation: '含水率接近最优，环刀取样 6 组，压实系数均不小于 0.94。',
    problem: '第三层局部虚铺过厚，翻松后重新夯实。',
    labels: ['地基基础'],
    photos: ['pit']
  },
  {
    name: '梁柱节点混凝土浇筑',
    places: ['2号楼四层', '3号楼二层', '2号楼六层'],
    operation: 'C50 柱头与 C35 梁板交接处先高后低浇筑',
    situation: '柱头四周 500 mm 设收口网，高标号混凝土初凝前完成梁板浇筑。',
    problem: '无。',
    labels: ['主体结构', '夜间施工'],
    photos: ['deck', 'pour', 'voiceNote']
  },
  {
    name: '高支模架体预压',
    places: ['大剧院舞台上空', '1号楼中庭', '裙房报告厅'],
    operation: '架体搭设完成后分三级堆载预压，全程监测沉降',
    situation: '最大沉降 6 mm，连续 24 小时增量小于 1 mm，判定稳定。',
    problem: '两根立杆垫板悬空，垫实后继续加载。',
    labels: ['危大工程', '模板支撑'],
    photos: ['props', 'siteWalk']
  },
  {
    name: '抗浮锚杆张拉锁定',
    places: ['地下二层 A 区', '地下二层 B 区', '下沉广场'],
    operation: '锚杆分级张拉至 1.1 倍设计值后锁定',
    situation: '张拉力与伸长值双控，实测偏差在 6 % 以内，锁定后无滑移。',
    problem: '一根锚杆伸长值偏大，补张拉后合格。',
    labels: ['地基基础', '隐蔽工程'],
    photos: ['rebar']
  }
]

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectSideStation', '旁站', 27, ({ turn, daysAgo, at: EndTime, place }) => {
    const work = pickCyclic(works, turn)
    return {
      Name: place(pickCyclic(work.places, Math.floor(turn / works.length))) + work.name,
      Code: `PZ-${String(127 - turn)}`,
      ConstructionUnit: units(site.project, '临溪建工集团有限公司'),
      StartTime: at(daysAgo, '07:30'),
      EndTime,
      Supervisor: people(...pickCyclic([['王建国', '郑海涛'], ['赵文博'], ['丁卫东', '郑海涛']] as const, turn)),
      SupervisorID: '',
      Label: JSON.stringify(work.labels),
      SiteOperation: work.operation,
      SiteOperationSituation: work.situation,
      ProblemAndHandling: work.problem,
      AnnexFile: attachmentsJson(...work.photos),
      AuditStatus: auditStatus(turn)
    }
  })
