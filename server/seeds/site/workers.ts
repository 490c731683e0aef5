/*
 * Seeds the certified workers of a site by flattening a table of teams into a list of people and
 * building a row for each turn. The registration status is derived from the turn first, because
 * dates, contract, safety training and its photo all depend on it. ID numbers are calculated so
 * that they pass the usual check without being real.
 */
import { attachmentsJson } from '../files'
import { type Site, seedSiteRecords } from '../fill'
import { dateDaysAgo, pickCyclic } from '../make'

/** The trades and the people of each team. */
const teams: Record<string, [trade: string, names: string]> = {
  混凝土班组: ['混凝土工', '牛大壮 余建平 汤立春 鲁学文 施永贵'],
  架子工班组: ['架子工', '梁志刚 樊小军 蓝国庆 崔红兵 章海波'],
  钢筋班组: ['钢筋工', '任春生 姚建设 康爱民 俞根宝'],
  钢结构安装班组: ['电焊工', '覃勇 武卫国 邵长青 龙海'],
  机电班组: ['电工', '倪建新 孟庆丰 毕晓东 岳成'],
  塔机班组: ['塔机司机', '尚永明 温志勇 耿亮'],
  信号司索班组: ['信号工', '钱秀英 关玉兰 辛小燕']
}
/**
 * Names are split at single spaces, so a double space would add a worker without a name.
 */
const workers = Object.entries(teams).flatMap(([team, [trade, names]]) => names.split(' ').map(name => ({ team, trade, name })))

/**
 * One weight for each of the 17 digits before the check digit, in the same order.
 */
const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
/** Returns an ID number with a valid check digit that belongs to nobody: real ones never have the sequence 000. */
function identity(turn: number): string {
  // Six digits of region, a year from 1968 to 1997, the month, day 15 and the sequence 000 make 17
  // digits. The month is padded to keep that length.
  const digits = `330110${1968 + (turn % 30)}${String(1 + (turn % 12)).padStart(2, '0')}15000`
  // For turn 0 the weighted sum is 176, and 176 mod 11 is 0, which selects '1'. Remainder 2
  // selects the X.
  const sum = weights.reduce((total, weight, place) => total + weight * Number(digits[place]), 0)
  return digits + '10X98765432'.charAt(sum % 11)
}

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectWorker', '持证上岗', workers.length, ({ turn, daysAgo }) => {
    const { team, trade, name } = pickCyclic(workers, turn)
    // The first match wins: turns 7, 16 and 25 have left, and 4, 15 and 26 are not registered.
    // Someone who has left keeps the joining date, 20 days before leaving.
    const WorkStatus = turn % 9 === 7 ? '已退场' : turn % 11 === 4 ? '未登记' : '登记进场'
    return {
      Name: name,
      WorkNumber: `GR-${String(318 - turn)}`,
      IDCardNumber: identity(turn),
      PhoneNumber: String(13800002001 + turn * 13),
      Team: team,
      Jobs: trade,
      OnTheJobDate: WorkStatus === '未登记' ? null : dateDaysAgo(daysAgo + 20),
      LeavingDate: WorkStatus === '已退场' ? dateDaysAgo(daysAgo) : null,
      WorkStatus,
      SafetyEducation: WorkStatus === '未登记' ? '待三级教育' : '三级教育合格',
      SubcontractedUnits: team === '钢结构安装班组' ? '云岭钢结构工程有限公司' : '临溪建工集团有限公司',
      HasContract: WorkStatus === '未登记' ? '无' : '有',
      Photo: '[]',
      IDCardPhoto: '[]',
      DocumentsPhoto: attachmentsJson('certificate'),
      SafetyEducationPhoto: WorkStatus === '未登记' ? '[]' : attachmentsJson('props'),
      ContractPhoto: '[]',
      AnnexFile: '[]',
      Remark: trade.includes('司机') ? '操作证每两年复审一次' : ''
    }
  })
