/*
 * Provides the organisation's templates for measured checks and the measurements that sites take
 * with them. Templates form a tree of version, group and check item, stored once for the company.
 * A site's measurement picks a team, takes the check items of that team's group and creates an
 * item and its readings for each. Both halves meet in named, which gives the same ID for the same
 * path of names.
 */
import type { Work } from '../calendar'
import { type Site, seedSiteRecords } from '../fill'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { contactOf } from '../office/customers'
import { company, companyID } from '../people'
import { store } from '../store'

/** Allowed deviation and design value in mm. Without them, a reading only passes or fails. */
interface Template {
  name: string
  rule: string
  points: string
  /**
   * Limits relative to the design value, both inclusive. A minimum of 0 marks a one-sided check
   * such as flatness, where only the size of the deviation counts.
   */
  allowed?: [min: number, max: number]
  design?: number
}

/**
 * The keys become names and parts of IDs, so renaming a version or group changes the IDs of
 * everything below it. Group names must be unique across versions, since teams look them up by
 * group alone.
 */
const versions: Record<string, Record<string, Template[]>> = {
  '主体结构（2026 版）': {
    混凝土工程: [
      { name: '截面尺寸', rule: '设计 600 mm，允许偏差 −5 至 +8 mm', points: '每检验批不少于 10 个点', allowed: [-5, 8], design: 600 },
      { name: '表面平整度', rule: '2 m 靠尺，不大于 8 mm', points: '每面墙 2 个点', allowed: [0, 8] },
      { name: '楼板厚度', rule: '设计 120 mm，允许偏差 −5 至 +8 mm', points: '每户 3 个点', allowed: [-5, 8], design: 120 },
      { name: '外观质量', rule: '无露筋、蜂窝、孔洞', points: '全数检查' }
    ],
    钢筋工程: [
      { name: '板筋间距', rule: '设计 200 mm，允许偏差 ±10 mm', points: '每跨 3 处', allowed: [-10, 10], design: 200 },
      { name: '保护层厚度', rule: '设计 25 mm，允许偏差 −3 至 +5 mm', points: '每跨 3 处', allowed: [-3, 5], design: 25 }
    ]
  },
  '砌筑与抹灰（2026 版）': {
    砌筑工程: [
      { name: '墙面垂直度', rule: '每层不大于 5 mm', points: '每面墙 2 个点', allowed: [0, 5] },
      { name: '灰缝厚度', rule: '设计 10 mm，允许偏差 ±2 mm', points: '每面墙 3 个点', allowed: [-2, 2], design: 10 },
      { name: '拉结筋设置', rule: '间距和长度符合图纸', points: '每面墙 1 处' }
    ]
  }
}

/**
 * Flattens the tree but keeps version and group on each item, which are needed to rebuild its
 * template ID.
 */
const templates = Object.entries(versions).flatMap(([version, groups]) =>
  Object.entries(groups).flatMap(([group, items]) => items.map(item => ({ ...item, version, group })))
)

const named = (...names: string[]) => stableId(company, 'measurement', ...names)

/** The organisation's templates. Each version contains a tree of check items. */
export function measurementTemplates(): void {
  const common = { by: '石明远', at: at(200, '09:00') } as const
  for (const [version, groups] of Object.entries(versions)) {
    const OrzActualMeasurementVersion_ID = named(version)
    store('OrzActualMeasurementVersion', companyID, [{ ...common, ID: OrzActualMeasurementVersion_ID, Name: version }])
    for (const [group, items] of Object.entries(groups)) {
      // Computed before storing because the group row lists its children and each child refers to
      // its parent. The children are later matched by position.
      const below = items.map(item => ({ ID: named(version, group, item.name) }))
      const shared = { ...common, OrzActualMeasurementVersion_ID, IsEnable: true }
      // The group itself is the first row and has no parent. Its items come after it and carry
      // only the ID and name of the parent, which avoids a circular structure.
      store('OrzActualMeasurement', companyID, [
        { ...shared, ID: named(version, group), Name: group, Parent_ID: null, Parent: null, Children: below },
        ...items.map((item, turn) => ({
          ...shared,
          ...ruleOf(item),
          ID: below[turn]?.ID,
          Parent_ID: named(version, group),
          Parent: { ID: named(version, group), Name: group },
          Children: []
        }))
      ])
    }
  }
}

/**
 * Used for templates and for site items, so a site item carries its own copy of the rule.
 * ValueType is 0 for measured values and 1 for pass or fail, where both limits are 0 and mean
 * nothing.
 */
const ruleOf = ({ name, rule, points, allowed, design }: Template) => ({
  Name: name,
  Specification: rule,
  CheckCriteria: points,
  ValueType: allowed ? 0 : 1,
  MinValue: allowed?.[0] ?? 0,
  MaxValue: allowed?.[1] ?? 0,
  StandardValue: design ?? null
})

/** Some readings exceed the allowed deviation. */
const deviations = [2, -1, 4, 0, 3, 6, 1, 12, -2, 5]

function storeReadings(site: Site, ProjectActualMeasurementItem_ID: string, { allowed, design }: Template, turn: number): void {
  // Between 6 and 10 readings, depending on the turn.
  const readings = list(6 + (turn % 5), place => {
    // Steps of three through ten deviations do not repeat within ten readings, because 3 and 10
    // have no common factor.
    const deviation = pickCyclic(deviations, place * 3 + turn)
    // Flatness and plumb cannot be negative, so -2 becomes 2 for a one-sided check.
    const Deviation = allowed && allowed[0] === 0 ? Math.abs(deviation) : deviation
    // With turn 1, the third reading picks deviation 12. For a design of 200 mm and ±10 mm, it is
    // stored as 212 and fails. A check without limits fails at its fifth reading only, and as
    // there are at least six readings, it has exactly one failure.
    const IsQualified = allowed ? Deviation >= allowed[0] && Deviation <= allowed[1] : place !== 4
    // A check without a design value stores the deviation itself as its value.
    const value = allowed ? { Value: (design ?? 0) + Deviation, Deviation } : { Remark: IsQualified ? '' : '局部蜂窝，已圈出' }
    return {
      by: '郑海涛' as const,
      at: at(turn, '10:30'),
      ID: stableId(ProjectActualMeasurementItem_ID, place),
      ProjectActualMeasurementItem_ID,
      IsQualified,
      ...value
    }
  })
  store('ProjectActualMeasurementRecored', site.project, readings)
}

/** Each team with its work, and the group of templates for it. */
const teams: [name: string, work: Work, group: string][] = [
  ['混凝土班组', '拆模', '混凝土工程'],
  ['钢筋班组', '钢筋', '钢筋工程'],
  ['砌筑班组', '砌体', '砌筑工程']
]

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectActualMeasurement', '实测实量', 26, ({ turn, by, daysAgo, at: created, place, pick }) => {
    const ID = stableId(site.project, 'measurement', turn)
    const [team, work, group] = pick(teams)
    // The team's group must be spelled like a key in the templates, or the measurement ends up
    // without items.
    for (const [index, item] of templates.filter(template => template.group === group).entries()) {
      const itemID = stableId(ID, item.name)
      // Adding the index shifts the deviations, so items of the same measurement do not show
      // identical readings.
      storeReadings(site, itemID, item, turn + index)
      store('ProjectActualMeasurementItem', site.project, [
        {
          by,
          at: created,
          ID: itemID,
          ProjectActualMeasurement_ID: ID,
          OrzActualMeasurement_ID: named(item.version, item.group, item.name),
          ...ruleOf(item)
        }
      ])
    }
    // The area runs from 1860 to 3060 in steps of 240 and repeats after six turns.
    return {
      ID,
      GeneralUnit: '临溪建工集团有限公司',
      SubcontractUnit: team,
      ConstructionPhase: work === '砌体' ? '二次结构' : '主体结构',
      ConstructionUnitUser: '胡晓明',
      SupervisionUnit: company,
      SupervisionUnitUser: '王建国',
      ConstructionArea: String(1860 + (turn % 6) * 240),
      CheckSize: place('', work),
      PartyAUser: contactOf(site.client),
      CheckUserName: by,
      CheckDateTime: dateDaysAgo(daysAgo)
    }
  })
