/*
 * Builds the cost breakdown of the main site in four versions, from the first estimate to the
 * signed contracts. The tree in items carries planned totals only at its leaves, while totalsOf
 * adds up the groups and takes the fourth figure from the contracts themselves. The versions are
 * stored under IDs that then serve as the keys of each item's Totals, so both have to be derived
 * from the same list.
 */
import { sumOf } from '@/entities/numbers'
import type { Site } from '../fill'
import { at, stableId } from '../make'
import { type Seed, store } from '../store'
import { type Contract, contractsOf } from './parts/contracts'

/**
 * The order is binding: a leaf's three planned totals belong to the first three names, and the
 * contract sum to the last.
 */
const versions = ['可研估算', '初步设计概算', '施工图预算', '合同价']

/** An item with its parts, or with its contracts and its total in each earlier version, in 万元. */
type Item = [name: string, parts: Item[]] | [name: string, totals: [number, number, number], bought: string[]]

/**
 * Item names must be unique across the whole tree, since the stored ID depends on the name and not
 * on the parent. The names in bought must match contract names exactly, because an unmatched one
 * adds nothing to the sum.
 */
const items: Item[] = [
  [
    '工程费用',
    [
      [
        '建筑工程',
        [
          ['桩基与场地', [3350, 3310, 3280], ['桩基工程', '场地平整及临时围挡', '临时用电接入']],
          ['主体结构', [33_000, 33_340, 33_010], ['施工总承包']],
          ['钢结构屋盖', [4750, 4780, 4730], ['钢结构屋盖工程']],
          ['幕墙与装饰', [9400, 9560, 9480], ['幕墙工程', '剧场声学装饰工程', '剧场座椅采购', '标识标牌工程']],
          ['室外景观与道路', [2200, 2170, 2150], ['室外景观绿化工程', '室外道路工程']]
        ]
      ],
      [
        '安装工程',
        [
          ['消防', [1700, 1670, 1650], ['消防工程']],
          ['智能化与照明', [2400, 2480, 2450], ['智能化工程', '泛光照明工程']]
        ]
      ],
      [
        '设备及工器具',
        [
          ['舞台机械', [2500, 2440, 2400], ['舞台机械设备采购及安装']],
          ['电梯', [950, 1000, 990], ['电梯采购及安装']],
          ['空调与变配电', [1500, 1470, 1450], ['空调主机设备采购', '变配电设备采购']],
          ['厨房与人防', [400, 420, 410], ['厨房设备采购', '人防设备采购及安装']]
        ]
      ]
    ]
  ],
  [
    '工程建设其他费',
    [
      [
        '设计与咨询费',
        [2250, 2250, 2230],
        ['工程设计', '施工图审查', 'BIM 咨询服务', '造价咨询服务', '招标代理服务', '环境影响评价', '可行性研究报告编制']
      ],
      ['勘察费', [150, 155, 152], ['岩土工程勘察', '地下管线探测']],
      ['监理与检测费', [850, 925, 910], ['监理服务', '第三方检测服务', '基坑监测服务']],
      ['工程保险费', [120, 120, 115], ['工程保险']]
    ]
  ],
  ['预备费', [1480, 710, 300], []]
]

/** In yuan. */
function totalsOf(item: Item, contracts: Contract[]): number[] {
  // A group has two elements and a leaf three, so the length tells them apart. Each version is
  // summed over the parts: 建筑工程 starts with 3350 + 33,000 + 4750 + 9400 + 2200 = 52,700 万元, which
  // is 527,000,000 yuan.
  if (item.length === 2) return versions.map((_, turn) => sumOf(item[1].map(part => totalsOf(part, contracts)[turn])))
  const [, planned, bought] = item
  // Planned totals are converted from 万元, but contract amounts are added as they are, being in
  // yuan already.
  return [...planned.map(total => total * 10_000), sumOf(contracts.filter(({ name }) => bought.includes(name)).map(({ amount }) => amount))]
}

export default function investment(site: Site): void {
  if (!site.isMain) return
  const contracts = contractsOf(site)
  const common = { by: '陈思远', at: at(240, '10:00') } as const
  const IDs = versions.map(Name => stableId(site.project, 'investment version', Name))
  store(
    'InvestmentVersion',
    site.project,
    versions.map((Name, turn) => ({ ...common, ID: IDs[turn], Name }))
  )
  // Walks the tree depth first and puts each parent before its parts, handing its ID down as their
  // ParentID. The top level gets null.
  const rows = (list: Item[], ParentID: string | null): Seed[] =>
    list.flatMap(item => {
      const ID = stableId(site.project, 'investment', item[0])
      const Totals = Object.fromEntries(totalsOf(item, contracts).map((total, turn) => [IDs[turn], total]))
      return [{ ...common, ID, ParentID, Name: item[0], Totals }, ...(item.length === 2 ? rows(item[1], ID) : [])]
    })
  store('InvestmentItem', site.project, rows(items, null))
  // Amounts are highlighted if they exceed or fall below the plan by more than these thousandths.
  store('ProjectSetting', site.project, [{ ...common, Key: 'EarlyWarningRatio', Value: '[-50,50]' }])
}
