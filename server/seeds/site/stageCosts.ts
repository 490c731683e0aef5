/*
 * Seeds the costs of the stages of the works, with one summary row for each stage and detail rows
 * below it. Items are assigned to a stage by matching the start of their code, and each matching
 * item yields two details: its original quantity and a smaller share for changes. The summary's ID
 * is calculated first, because the details refer to it and derive their own IDs from it.
 */
import type { Site } from '../fill'
import { at, list, month, pickCyclic, stableId } from '../make'
import { store } from '../store'

/** The quantity in the budget with its unit price, and what is built so far with the price paid. */
type Item = [name: string, code: string, features: string, unit: string, budget: number, price: number, real: number, realPrice: number]

/**
 * Each code must match one of the patterns in stages, or its item appears in no stage. Codes may
 * repeat, as 010515001 does, since the row number is appended later.
 */
const items: Item[] = [
  ['现浇混凝土有梁板', '010505001', 'C35 P8，泵送', 'm³', 28_920, 638.5, 25_740, 642],
  ['现浇混凝土柱', '010502001', 'C50，矩形', 'm³', 7440, 702, 6660, 715],
  ['现浇混凝土直形墙', '010504001', 'C35 P8，300 厚', 'm³', 13_080, 655, 12_150, 655],
  ['现浇构件钢筋', '010515001', 'HRB400E Φ≥18', 't', 7584, 5246, 6816, 5310],
  ['现浇构件箍筋', '010515001', 'HPB300 Φ10', 't', 1908, 5680, 1722, 5720],
  ['有梁板模板', '011702014', '支模高度 4.5 m', 'm²', 128_100, 71.2, 114_120, 74],
  ['矩形柱模板', '011702002', '周长 2.4 m 内', 'm²', 31_560, 68.4, 28_320, 69],
  ['改性沥青卷材防水', '010904001', '4 mm 厚，热熔满粘', 'm²', 9860, 58.9, 4980, 61],
  ['加气混凝土砌块墙', '010402001', 'A5.0，200 厚', 'm³', 12_560, 486.3, 3620, 492],
  ['钢屋盖桁架', '010602003', 'Q355B，工厂制作', 't', 892, 11_860, 86, 12_040],
  ['土方开挖', '010101004', '三类土，外运 12 km', 'm³', 186_400, 48.6, 188_900, 47.5],
  ['基础回填', '010103001', '素土，压实系数 0.94', 'm³', 32_600, 21.8, 18_400, 22.4],
  ['抗浮锚杆', '010202007', 'Φ150，长 12 m', 'm', 18_600, 186, 18_600, 191]
]

/** The stages of the works with the codes of their items. */
const stages: [name: string, codes: RegExp][] = [
  ['基坑与基础', /^(0101|0102)/],
  ['主体结构', /^(0105|0117)/],
  ['屋面与砌体', /^(0104|0109)/],
  ['钢结构', /^0106/]
]

export default function stageCosts(site: Site): void {
  const by = '许静怡'
  // An undefined end makes slice() keep all the stages; smaller sites get only the first.
  for (const [turn, [Name, codes]] of stages.slice(0, site.isMain ? undefined : 1).entries()) {
    const stage = stableId(site.project, 'stage cost', turn)
    const own = items.filter(([, code]) => codes.test(code))
    // Later stages are newer by 40 days each: 200, 160, 120 and 80 days ago.
    const created = at(200 - turn * 40, '09:20')
    store('StageCost', site.project, [{ by, at: created, ID: stage, Name: `${Name}阶段`, AssessDate: `${month(6 - turn)}-20` }])
    store(
      'StageCostDetail',
      site.project,
      list(own.length * 2, row => {
        // The row runs through the stage's items twice. With three items, rows 0 to 2 are the
        // originals and rows 3 to 5 return to the same items.
        const [name, code, Characteristics, Unit, planned, Price, built, RealPrices] = pickCyclic(own, row)
        // The second pass holds the changes. The row number keeps counting there, so the same item
        // gets a different cost code: suffix 001 in row 0, and 004 in row 3 of a stage with three
        // items.
        const isChange = row >= own.length
        // Changes take 6 % of both quantities: 186,400 planned becomes 11,184. The cast is needed
        // because map() returns a plain array without a fixed length.
        const [WorkAmount, InKindVolume] = [planned, built].map(amount => (isChange ? Math.round(amount * 0.06) : amount)) as [
          number,
          number
        ]
        // The quantity of the model deviates slightly from the budget, by a factor of 0.985,
        // 0.993, 1.001 or 1.009 in turn. For 186,400 in row 0 this gives 183,604.
        const ModelVolume = Math.round(WorkAmount * (0.985 + (row % 4) * 0.008))
        return {
          by,
          at: created,
          ID: stableId(stage, row),
          ProjectStageCost_ID: stage,
          ProjectState: 0,
          Name: isChange ? `${name}（变更部分）` : name,
          CostCode: `${code}${String(row + 1).padStart(3, '0')}`,
          Characteristics,
          Unit,
          IsCalculation: row % 5 === 2,
          WorkAmount,
          Price,
          ModelVolume,
          InKindVolume,
          RealPrices
        }
      })
    )
  }
}
