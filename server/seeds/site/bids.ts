/*
 * Creates the purchases of a site, from the plan to the awarded contract. For each contract,
 * `bids` stores a plan, then a tender unless the contract is commissioned directly or is too new,
 * and `tenderRecords` adds the documents once the tender has started. Dates are counted back from
 * the day of signing, so the steps move with the contract. Plan, tender and contract refer to each
 * other by IDs that are derived in advance.
 */
import { opened, projectPhases, spanOf } from '../calendar'
import { attachmentsJson } from '../files'
import type { Site } from '../fill'
import { at, dateDaysAgo, pickCyclic, stableId } from '../make'
import { tokenOf } from '../projectMenu'
import { type Seed, store } from '../store'
import { type Contract, contractsOf, purchases } from './parts/contracts'
import { pin } from './parts/pins'

const kinds = ['勘察招标', '设计招标', '监理招标', '施工招标', '专业分包招标', '设备招标'] as const
const kindOf = (name: string, category: string): (typeof kinds)[number] => {
  // The first match wins, and the name goes before the category: equipment with 监测 in its name
  // counts as a survey and not as equipment.
  if (/勘察|探测|监测/.test(name)) return '勘察招标'
  if (/设计|咨询|报告|评价|审查/.test(name)) return '设计招标'
  if (/监理/.test(name)) return '监理招标'
  if (category === '材料设备类') return '设备招标'
  return /总承包|平整/.test(name) ? '施工招标' : '专业分包招标'
}
/** What is bought in each category, and the trade of the companies that offer it. */
const categories: Record<Contract['category'], [range: string, trade: string]> = {
  工程类: ['图纸范围内的全部工程，含深化设计、材料、施工、检测和保修。', '建设'],
  材料设备类: ['技术规格书范围内的全部设备，含供货、运输、调试和质保。', '机电设备'],
  服务类: ['委托范围内的全部服务，含成果文件和现场配合。', '工程咨询'],
  其他: ['建筑工程一切险和第三者责任险，至竣工验收为止。', '财产保险']
}
/**
 * Completed with the trade of the category, such as 望海建设有限公司.
 */
const bidders = ['望海', '长岭', '恒正', '明理']

/** Returns the stage of the project on a day: planning, three stages of design, or construction. */
const stageOn = (daysAgo: number): number => projectPhases.slice(0, 4).filter(phase => spanOf(phase).end > daysAgo).length

/** Purchases, from the plan and the tender to the contract. */
export default function bids(site: Site): void {
  // On the main site the open purchases come first, so low turns are the ones without a contract.
  // `turn` keeps this position although the loop runs backwards.
  const all = [...(site.isMain ? purchases : []), ...contractsOf(site)]
  for (const [turn, contract] of [...all.entries()].reverse()) {
    const { name, category, tender, partyB, amount, signed } = contract
    const place = site.isMain ? turn - purchases.length : turn + 5
    // The stage is looked up in the calendar of the main site, so the day is shifted first: a
    // contract signed on the day a site began is treated as signed on the day `opened`.
    const shared = { by: '罗子昂', at: at(signed + 95, '09:50'), ProjectState: stageOn(signed - site.begun + opened) } as const
    // Two per cent above the price, rounded to 10,000: 1,234,567 becomes 1,260,000.
    const TargetCost = Math.round((amount * 1.02) / 10_000) * 10_000
    const [planID, bidID] = [stableId(site.project, 'contract plan', turn), stableId(site.project, 'bid', turn)]
    // A purchase without a partner hasn't been signed yet.
    const hasContract = Boolean(partyB[0])
    // The newest purchases have no tender yet, and the tender of the next one hasn't started.
    const hasBid = hasContract ? tender !== '直接委托' : turn > 1
    // 2 is finished, 1 is running and 0 hasn't started. Among open purchases, turn 2 gets 0 and
    // later ones get 1.
    const BidStatus = hasContract ? 2 : turn > 2 ? 1 : 0

    store('ProjectContractPlan', site.project, [
      {
        ...shared,
        ID: planID,
        NavToken: tokenOf('合约规划'),
        NO: `HY-${String(133 - turn)}`,
        Name: name,
        ContractRange: categories[category][0],
        ContractType: category,
        TargetCost,
        ProjectBidStart_ID: hasBid ? bidID : null,
        ProjectContract_ID: hasContract ? stableId(site.project, 'contract', name) : null
      }
    ])
    // Without a tender, the plan is the only record stored here, and its `ProjectBidStart_ID` is
    // null.
    if (!hasBid) continue
    store('ProjectBidStart', site.project, [
      {
        ...shared,
        ID: bidID,
        NavToken: tokenOf('招标规划'),
        ProjectContractPlan_ID: planID,
        Title: `${name}招标`,
        BidRange: categories[category][0],
        ContractType: category,
        PlanBeginDateTime: dateDaysAgo(signed + 55),
        PlanEndDateTime: dateDaysAgo(signed + 10),
        ActualStartDateTime: BidStatus ? dateDaysAgo(signed + 52) : null,
        ActualEndDateTime: BidStatus === 2 ? dateDaysAgo(signed + 8) : null,
        TenderAmount: TargetCost,
        BidMethod: tender,
        BidType: kindOf(name, category),
        ImplementationProgress: ['招标文件编制', pickCyclic(['招标公告发布', '答疑', '清标'], turn), '招标结束'][BidStatus],
        BidStatus,
        AuditStatus: hasContract ? 3 : ([0, 0, 0, 2, 1, 4][turn] ?? 5),
        IsArchive: turn > 20,
        Remark: '',
        AnnexFile: attachmentsJson(['contract', `${name}招标计划`]),
        ...(/幕墙|施工总承包|钢结构/.test(name) && pin(site, turn))
      }
    ])
    if (BidStatus) tenderRecords(site, bidID, contract, BidStatus === 2, `HT-${127 - place}`)
  }
}

/** The documents of a tender. */
function tenderRecords(site: Site, bid: string, contract: Contract, isOver: boolean, NO: string): void {
  const { name, category, tender, amount, signed } = contract
  const [winner] = contract.partyB
  // The default ID is made of the tender, the entity and the day. Several records of one entity on
  // the same day therefore have to pass their own ID, which replaces the default because `fields`
  // is spread last.
  const one = (entity: string, daysAgo: number, fields: object): void =>
    store(entity, site.project, [
      {
        by: '谢婉婷',
        at: at(daysAgo, '15:10'),
        ID: stableId(bid, entity, daysAgo),
        ProjectBidStart_ID: bid,
        AuditStatus: 3,
        ...fields
      } as Seed
    ])
  const document = (Title: string, FileType: string, daysAgo: number): void =>
    one('ProjectBidFile', daysAgo, {
      UserName: '罗子昂',
      AnnexFile: attachmentsJson(['contract', Title]),
      IsArchive: isOver,
      Title,
      FileType,
      CompilingDate: dateDaysAgo(daysAgo)
    })
  document(`${name}招标文件`, '招标过程文件', signed + 50)
  // A running tender has just its tender document. Everything below needs a winner.
  if (!isOver) return
  document(`${name}评标报告书`, '招标成果文件', signed + 12)
  // A single-source purchase has no competitors, so the winner is the only tenderer. Inside the
  // callback, `name` is the bidder and not the purchase.
  const others = tender === '单一来源' ? [] : bidders.map(name => `${name}${categories[category][1]}有限公司`)
  const tenderers = [winner, ...others]
  one('ProjectBidOpen', signed + 20, {
    Title: `${name}开标`,
    OpenDate: `${dateDaysAgo(signed + 20)} 09:30`,
    Address: '临溪公共资源交易中心 3 号开标厅',
    BidderNumber: tenderers.length,
    QualifiedNumber: tenderers.length,
    WasteBidNumber: 0,
    AnnexFile: attachmentsJson(['quantities', '开标记录表'])
  })
  // The winner is first, at place 0. The first three places get status 2, and the others 1.
  for (const [place, Name] of tenderers.entries())
    one('ProjectBidRegistrationInfo', signed + 30, {
      ID: stableId(bid, Name),
      Name,
      CandidateSort: place,
      OpenBidStatus: place < 3 ? 2 : 1,
      AnnexFile: '[]'
    })
  for (const [place, TenderUnit] of tenderers.entries()) {
    // Each place adds 0.45 % to the winning price. For 10,000,000, place 2 offers 90,000 more, and
    // `DiffRate` is 0.9, in per cent with two decimals. The winner's difference is 0, so its offer
    // equals the contract amount.
    const DiffMoney = Math.round(amount * place * 0.0045)
    one('ProjectBidTenderAnalyse', signed + 18, {
      ID: stableId(bid, 'analysis', TenderUnit),
      Name: `${name}招标`,
      BuildArea: `${site.size.toLocaleString('en')} m²`,
      TenderUnit,
      TenderPrice: amount + DiffMoney,
      DiffMoney,
      DiffRate: Math.round((10_000 * DiffMoney) / amount) / 100,
      AnnexFile: '[]'
    })
  }
  one('ProjectBidNotice', signed + 14, {
    Title: `${name}中标公告`,
    ProjectDepartInfo: { Name: winner },
    Company: winner,
    WinningBidPrice: amount,
    Content: `${winner}为${name}中标人，公示期三日内无异议。`,
    ReleaseDate: dateDaysAgo(signed + 14),
    IsArchive: true,
    AnnexFile: attachmentsJson(['contract', `${name}中标公告`])
  })
  one('ProjectAwardedContract', signed, {
    NO,
    Name: `${name}合同`,
    ContractType: '总价',
    ContractSignedMoney: amount,
    PaymentType: 1,
    SignDate: dateDaysAgo(signed),
    IsArchive: true,
    AnnexFile: attachmentsJson(['contract', `${name}合同`])
  })
}
