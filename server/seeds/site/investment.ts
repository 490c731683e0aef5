import type { Site } from '../fill'
import { at, stableId } from '../make'
import { type Seed, store } from '../store'

const versions = ['可研估算', '初步设计概算', '施工图预算', '合同价']

/** An item's total in each version, in 万元, and what it is made of. */
type Item = [name: string, totals: number[], parts?: Item[]]

const items: Item[] = [
  [
    '工程费用',
    [45200, 46800, 45860, 47100],
    [
      [
        '建筑工程',
        [24800, 25300, 24960, 25740],
        [
          ['地下结构', [9600, 9900, 9780, 10120]],
          ['地上结构', [11200, 11300, 11180, 11420]],
          ['装饰装修', [4000, 4100, 4000, 4200]]
        ]
      ],
      [
        '安装工程',
        [11600, 12300, 12100, 12360],
        [
          ['给排水与消防', [3100, 3300, 3240, 3390]],
          ['电气与智能化', [5200, 5500, 5460, 5530]],
          ['通风空调', [3300, 3500, 3400, 3440]]
        ]
      ],
      [
        '设备及工器具',
        [8800, 9200, 8800, 9000],
        [
          ['舞台机械', [2500, 2600, 2400, 2386]],
          ['电梯', [950, 980, 990, 978]],
          ['其他设备', [5350, 5620, 5410, 5636]]
        ]
      ]
    ]
  ],
  [
    '工程建设其他费',
    [9600, 9900, 9740, 9480],
    [
      ['建设用地费', [5200, 5200, 5200, 5200]],
      ['设计与咨询费', [2900, 3050, 3010, 2870]],
      ['监理与检测费', [1500, 1650, 1530, 1410]]
    ]
  ],
  ['预备费', [4500, 3300, 4180, 0]],
  ['建设期利息', [3500, 2800, 3020, 2960]]
]

export default function investment(site: Site): void {
  if (!site.isMain) return
  const common = { by: '陈思远', at: at(240, '10:00') } as const
  const IDs = versions.map(Name => stableId(site.project, 'investment version', Name))
  store(
    'InvestmentVersion',
    site.project,
    versions.map((Name, turn) => ({ ...common, ID: IDs[turn], Name }))
  )
  const rows = (list: Item[], ParentID: string | null): Seed[] =>
    list.flatMap(([Name, totals, parts = []]) => {
      const ID = stableId(site.project, 'investment', Name)
      const Totals = Object.fromEntries(totals.map((total, turn) => [IDs[turn], total * 10_000]))
      return [{ ...common, ID, ParentID, Name, Totals }, ...rows(parts, ID)]
    })
  store('InvestmentItem', site.project, rows(items, null))
  // Above and below plan by so many thousandths before an amount is marked.
  store('ProjectSetting', site.project, [{ ...common, Key: 'EarlyWarningRatio', Value: '[-50,50]' }])
}
