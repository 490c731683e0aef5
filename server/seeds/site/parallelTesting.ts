/*
 * Seeds 27 parallel tests for a site from a fixed list of checks. Each check bundles the place,
 * the standard, the measured values, the verdict and the photos, so that a record tells one
 * consistent story. The callback adds what varies between records: the date, the inspector, the
 * audit status and an occasional remark.
 */
import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords, type Where } from '../fill'
import { dateDaysAgo } from '../make'
import { peopleJson } from '../people'

/**
 * One complete test. All fields but where and photos are copied to the record unchanged.
 */
interface Check {
  name: string
  /**
   * Spread into the arguments of place, so the order counts: the part of the building first, then
   * the work. Some checks leave the first part empty and only name the work.
   */
  where: Where
  basis: string
  /**
   * Measured values with their units. The conclusion judges exactly these numbers, so edit both
   * together.
   */
  record: string
  conclusion: string
  /**
   * Must agree with the conclusion, as nothing derives one from the other. The middle value is for
   * defects that remain, the last one for those that the conclusion describes as already repaired.
   */
  meets: '符合' | '不符合' | '整改后符合'
  /**
   * Keys of stored pictures, passed one by one to attachmentsJson.
   */
  photos: FileKey[]
}

/**
 * Nine checks, so the 27 records are three times the length of the list. Adding a check changes
 * that ratio unless the count is raised too.
 */
const checks: Check[] = [
  {
    name: '梁板钢筋间距与保护层',
    where: ['顶板', '钢筋'],
    basis: '结构施工图、混凝土结构工程施工质量验收规范',
    record: '抽查 24 点，间距偏差 −8 至 +9 mm，保护层 23 至 28 mm。',
    conclusion: '实测值均在允许偏差内。',
    meets: '符合',
    photos: ['rebar', 'deck']
  },
  {
    name: '混凝土回弹强度',
    where: ['墙柱', '实体检测'],
    basis: '回弹法检测混凝土抗压强度技术规程',
    record: '抽检 10 个构件，推定强度 37.6 至 42.1 MPa，设计等级 C35。',
    conclusion: '强度满足设计要求。',
    meets: '符合',
    photos: ['defect', 'cubes']
  },
  {
    name: '砌体垂直度与灰缝',
    where: ['内隔墙', '砌体'],
    basis: '砌体结构工程施工质量验收规范',
    record: '垂直度最大偏差 6 mm，水平灰缝 8 至 12 mm，饱满度 86 %。',
    conclusion: '一处垂直度超差，拆除重砌后复测 3 mm。',
    meets: '整改后符合',
    photos: ['brick']
  },
  {
    name: '回填土压实系数',
    where: ['第 4 层', '回填'],
    basis: '建筑地基基础工程施工质量验收标准',
    record: '环刀取样 6 组，干密度 1.63 至 1.68 g/cm³，压实系数 0.95 至 0.97。',
    conclusion: '压实系数满足不小于 0.94 的要求。',
    meets: '符合',
    photos: ['pit']
  },
  {
    name: '卷材搭接宽度与粘结',
    where: ['', '屋面防水'],
    basis: '屋面工程质量验收规范、地下防水工程质量验收规范',
    record: '搭接宽度 96 至 110 mm，剥离检查 5 处，粘结面积均大于 95 %。',
    conclusion: '一处搭接不足 100 mm，已补贴。',
    meets: '整改后符合',
    photos: ['roof']
  },
  {
    name: '电气导管敷设',
    where: ['顶板', '钢筋'],
    basis: '建筑电气工程施工质量验收规范',
    record: '抽查 16 处，弯曲半径、跨接和管口护圈符合要求，两处间距小于 25 mm。',
    conclusion: '间距过小处影响混凝土握裹，须调整。',
    meets: '不符合',
    photos: ['deck']
  },
  {
    name: '模板轴线与标高',
    where: [' 1–4 轴', '模板'],
    basis: '混凝土结构工程施工质量验收规范',
    record: '轴线偏差最大 4 mm，板底标高偏差 −5 至 +3 mm，起拱 2 ‰。',
    conclusion: '实测值均在允许偏差内。',
    meets: '符合',
    photos: ['props']
  },
  {
    name: '钢构件焊缝外观',
    where: ['', '钢屋盖'],
    basis: '钢结构工程施工质量验收标准',
    record: '抽查焊缝 18 条，焊脚尺寸 9 至 11 mm，无裂纹、夹渣和未焊满。',
    conclusion: '外观质量达到二级。',
    meets: '符合',
    photos: ['facade']
  },
  {
    name: '直螺纹接头拧紧扭矩',
    where: ['柱 Φ25', '钢筋'],
    basis: '钢筋机械连接技术规程',
    record: '抽检 30 个接头，扭矩 272 至 318 N·m，外露丝扣不超过 2 扣。',
    conclusion: '抽检合格率 100 %。',
    meets: '符合',
    photos: ['bars']
  }
]

/**
 * The remark about marked test points appears on turns 0, 4, 8 and so on, because turn % 4 is 0
 * there. The audit status is taken from turn + 1 instead of the turn itself.
 */
export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectParallelTesting', '平行检验', 27, ({ turn, by, daysAgo, place, pick }) => {
    const check = pick(checks)
    return {
      Name: check.name,
      CheckArea: place(...check.where),
      CheckTime: dateDaysAgo(daysAgo),
      Inspector: peopleJson(by),
      CheckBasis: check.basis,
      CheckRecord: check.record,
      CheckConclusions: check.conclusion,
      WhetherItMeets: check.meets,
      Ohter: turn % 4 ? '' : '检测点位已标注在图纸上，随附件归档。',
      AnnexFile: attachmentsJson(...check.photos),
      AuditStatus: auditStatus(turn + 1)
    }
  })
