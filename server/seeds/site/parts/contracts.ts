/** The purchases of the project, and their payments. */
import { sumOf } from '@/entities/numbers'
import { builtAfter, opened } from '../../calendar'
import type { Site } from '../../fill'
import { type OwnContract, ownContractsFor } from '../../ownContracts'
import { company } from '../../people'
import { buildingProjects } from '../../projects'

export interface Contract {
  name: string
  category: '工程类' | '材料设备类' | '服务类' | '其他'
  tender: string
  partyB: [unit: string, operator: string]
  /** In yuan. */
  amount: number
  /** Paid in full, in fixed instalments, or by progress. */
  payment: 0 | 1 | 2
  /** The number of requested payments. */
  applied: number
  /** The number of days since it was signed; negative for those that are still planned. */
  signed: number
}

const contract = (
  name: string,
  category: Contract['category'],
  tender: string,
  partyB: Contract['partyB'],
  amount: number,
  payment: Contract['payment'],
  applied: number,
  signed: number
): Contract => ({ name, category, tender, partyB, amount, payment, applied, signed })

/** Not purchased yet. */
export const purchases: Contract[] = [
  contract('剧场座椅采购', '材料设备类', '公开招标', ['', ''], 6_240_000, 1, 0, -87),
  contract('标识标牌工程', '工程类', '邀请招标', ['', ''], 1_780_000, 0, 0, -72),
  contract('泛光照明工程', '工程类', '公开招标', ['', ''], 5_360_000, 1, 0, -57),
  contract('厨房设备采购', '材料设备类', '询价', ['', ''], 920_000, 0, 0, -42),
  contract('人防设备采购及安装', '材料设备类', '公开招标', ['', ''], 3_150_000, 1, 0, -27),
  contract('室外道路工程', '工程类', '公开招标', ['', ''], 8_640_000, 2, 0, -12)
]

const bought: Contract[] = [
  contract('舞台机械设备采购及安装', '材料设备类', '公开招标', ['启辰舞台设备有限公司', '毛建锋'], 23_860_000, 1, 0, 3),
  contract('室外景观绿化工程', '工程类', '公开招标', ['青屿园林建设有限公司', '陶思源'], 12_640_000, 1, 0, 18),
  contract('智能化工程', '工程类', '公开招标', ['云杉智能科技有限公司', '祝宏宇'], 18_920_000, 1, 1, 35),
  contract('剧场声学装饰工程', '工程类', '公开招标', ['澄江幕墙装饰有限公司', '葛春来'], 31_500_000, 1, 1, 55),
  contract('电梯采购及安装', '材料设备类', '公开招标', ['恒岳电梯有限公司', '骆一帆'], 9_780_000, 1, 2, 80),
  contract('消防工程', '工程类', '公开招标', ['安澜消防工程有限公司', '卢志杰'], 16_350_000, 1, 2, 105),
  contract('幕墙工程', '工程类', '公开招标', ['澄江幕墙装饰有限公司', '葛春来'], 54_200_000, 2, 3, 135),
  contract('空调主机设备采购', '材料设备类', '公开招标', ['朔风制冷设备有限公司', '温子轩'], 7_460_000, 1, 2, 160),
  contract('变配电设备采购', '材料设备类', '公开招标', ['明渠电气有限公司', '苗青'], 6_930_000, 1, 2, 185),
  contract('钢结构屋盖工程', '工程类', '公开招标', ['云岭钢结构工程有限公司', '彭刚'], 46_800_000, 2, 4, 215),
  contract('基坑监测服务', '服务类', '竞争性磋商', ['经纬测绘有限公司', '龚子豪'], 980_000, 1, 4, 320),
  contract('桩基工程', '工程类', '公开招标', ['磐基岩土工程有限公司', '雷振国'], 28_700_000, 1, 5, 378),
  contract('第三方检测服务', '服务类', '竞争性磋商', ['临溪建筑工程质量检测中心', '黎明轩'], 1_860_000, 2, 3, 386),
  contract('施工总承包', '工程类', '公开招标', ['临溪建工集团有限公司', '周立群'], 326_800_000, 2, 9, 418),
  contract('工程保险', '其他', '询价', ['安远财产保险有限公司', '尹若彤'], 1_140_000, 0, 1, 421),
  contract('临时用电接入', '工程类', '单一来源', ['临溪供电服务有限公司', '管文杰'], 1_380_000, 0, 1, 426),
  contract('场地平整及临时围挡', '工程类', '邀请招标', ['临溪建工集团有限公司', '马超群'], 2_340_000, 0, 1, 432),
  contract('施工图审查', '服务类', '直接委托', ['明衡施工图审查有限公司', '万里'], 620_000, 0, 1, 505),
  contract('工程设计', '服务类', '公开招标', ['望山建筑设计研究院', '汪思齐'], 14_900_000, 1, 4, 808),
  contract('岩土工程勘察', '服务类', '公开招标', ['磐基岩土工程有限公司', '雷振国'], 1_270_000, 0, 1, 815),
  contract('环境影响评价', '服务类', '竞争性谈判', ['碧川环境科技有限公司', '阮清'], 380_000, 0, 1, 870),
  contract('地下管线探测', '服务类', '询价', ['经纬测绘有限公司', '龚子豪'], 240_000, 0, 1, 884)
]

/** The shares of fixed instalments in per cent. */
export const instalments = [10, 30, 30, 27, 3]

/** The organisation runs the tenders, so it can't take part in them: its own contracts are commissioned directly. */
function commissioned({ service, operator, amount, signed, received }: OwnContract): Contract {
  const isPaid = received === 100
  const paid = instalments.findIndex((_, turn) => sumOf(instalments.slice(0, turn)) === received)
  // The client is checking the next instalment.
  return contract(service, '服务类', '直接委托', [company, operator], amount, isPaid ? 0 : 1, isPaid ? 1 : paid + 1, signed)
}

/**
 * Returns the contracts of a site, newest first. The smaller sites have bought less. They signed later, their amounts depend on the
 * investment, and the general contractor has been paid for what is built.
 */
export function contractsOf({ name, isMain, begun, investment }: Site): Contract[] {
  const size = investment / (buildingProjects[0]?.investment ?? investment)
  const scaled = (one: Contract): Contract => ({
    ...one,
    amount: Math.round((one.amount * size) / 10_000) * 10_000,
    applied: one.payment === 2 ? Math.round((one.applied * builtAfter(begun)) / builtAfter(opened)) : one.applied,
    signed: one.signed - opened + begun
  })
  const others = isMain ? bought : bought.filter(one => ['施工总承包', '工程设计'].includes(one.name)).map(scaled)
  return [...others, ...ownContractsFor(name).map(commissioned)].toSorted((a, b) => a.signed - b.signed)
}

/** Returns the number of payments that the general contractor has applied for. */
export const paymentsApplied = (site: Site): number => contractsOf(site).find(({ name }) => name === '施工总承包')?.applied ?? 0
