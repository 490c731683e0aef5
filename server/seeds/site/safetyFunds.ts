/*
 * Stores the plan of safety expenses of a site as a tree of two levels. Each category becomes a
 * parent record, followed by its items, which refer to it by ID and repeat its name. Sums are
 * calculated here from quantity and price, and all records are stored in a single call.
 */
import { roundToCents } from '@/entities/numbers'
import type { Site } from '../fill'
import { at, stableId } from '../make'
import { store } from '../store'

/** The contractor's purchases for safety, with planned and actual quantity and price. */
type Item = [name: string, unit: string, plan: [count: number, price: number], actual?: [count: number, price: number], remark?: string]

/**
 * The keys are the names of the categories and also part of their IDs. Their order matters, since
 * smaller sites only get the first two. Items without a second pair have not been bought yet.
 */
const funds: Record<string, Item[]> = {
  安全防护用品: [
    ['安全帽', '顶', [600, 38], [640, 36.5]],
    ['双钩安全带', '条', [300, 165], [280, 168]],
    ['反光背心', '件', [600, 22], [600, 21]],
    ['防滑鞋', '双', [200, 118]]
  ],
  临边洞口防护: [
    ['定型化栏杆', 'm', [1860, 92], [1420, 95], '含安装，周转使用'],
    ['洞口盖板', '块', [240, 145], [206, 145]],
    ['密目安全网', 'm²', [26000, 4.2], [21800, 4.35]],
    ['水平兜网', 'm²', [5200, 9.8]]
  ],
  临时用电安全: [
    ['漏电保护器', '个', [180, 126], [160, 131]],
    ['36 V 安全变压器', '台', [24, 860], [24, 845]],
    ['配电箱防护棚', '座', [32, 1250], [28, 1280]]
  ],
  消防设施: [
    ['干粉灭火器 4 kg', '具', [320, 86], [320, 84]],
    ['临时消防立管', 'm', [480, 215], [365, 218]],
    ['消防水泵', '台', [2, 14800], [2, 15200], '一用一备']
  ],
  危大工程监测: [
    ['基坑监测', '月', [10, 28500], [8, 28500]],
    ['高支模监测', '次', [6, 16800], [2, 16800]],
    ['塔机检测', '台次', [9, 3200], [6, 3200]]
  ],
  安全教育与应急: [
    ['安全体验馆', '项', [1, 96000], [1, 92500]],
    ['应急演练', '次', [8, 6500], [5, 6800]],
    ['急救箱及药品', '套', [12, 420], [12, 395]]
  ]
}

export default function safetyFunds(site: Site): void {
  // A slice that ends at undefined keeps everything, so the main site gets all six categories.
  const seeds = Object.entries(funds)
    .slice(0, site.isMain ? undefined : 2)
    .flatMap(([name, items], group) => {
      // Created once per category and used for both the parent and its items, which is what
      // connects them.
      const ID = stableId(site.project, 'safety fund', name)
      // The position of the category sets the minute, from 10:10 to 10:15, so categories get
      // distinct times while the items share that of their parent.
      const common = { by: '王建国', at: at(90, `10:${10 + group}`) } as const
      return [
        { ...common, ID, Name: name, Parent_ID: null },
        ...items.map(([Name, Unit, [PlanCount, PlanPrice], actual, Remark = '']) => ({
          ...common,
          Parent_ID: ID,
          PName: name,
          Name,
          Unit,
          PlanCount,
          PlanPrice,
          PlanSumPrice: roundToCents(PlanCount * PlanPrice),
          ...(actual && { ActualCount: actual[0], ActualPrice: actual[1], ActualSumPrice: roundToCents(actual[0] * actual[1]) }),
          Remark
        }))
      ]
    })
  // Items without actual figures lack these three fields altogether instead of holding zeros. Sums
  // are rounded because prices such as 4.35 have no exact binary form: 21800 at 4.35 is meant to
  // be 94830.
  store('SafetyFundPlan', site.project, seeds)
}
