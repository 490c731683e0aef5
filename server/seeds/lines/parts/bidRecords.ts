/*
 * Turns one tender project into the rows of its whole course: registration, sale of the documents,
 * drafts, notices, opening of bids, deposits, fees and archive. The registration is only returned
 * as an object for the caller to store, while the other two exported functions write their rows
 * themselves through a writer bound to the project and its leader. Both draw on the same lists of
 * bidders and the same prices, so that totals written by one agree with the single rows written by
 * the other. Dates are given as `begun - n`, which means n days after the start of the project.
 */
import { attachmentsJson } from '../../files'
import { type LineProject, writer } from '../../line'
import { at, dateDaysAgo, pickCyclic, stableId } from '../../make'
import { phoneOf } from '../../office/customers'

/** The registration of a tender, when a client has ordered it. */
export function tenderRegistration(ID: string, { unit, category, begun, site, scale }: LineProject): object {
  // The parent is given by name and its ID is computed in the same way as the row's own, so no
  // lookup is needed, but a parent must be listed under exactly that name. `place` also varies the
  // form: 0 is electronic and paper, 1 and 3 are paper only, 2 is electronic only.
  const listing = (Name: string, place: number, parent?: string) => ({
    ID: stableId(ID, 'listing', Name),
    Parent_ID: parent ? stableId(ID, 'listing', parent) : null,
    Name,
    IsCollection: true,
    IsElectronicVersion: place % 2 === 0,
    IsPaper: place !== 2,
    Remark: ''
  })
  return {
    Department: '招标代理部',
    Operator: '谢婉婷',
    OwnerUnit: unit,
    ContactDetail: phoneOf(unit),
    FiledOn: dateDaysAgo(begun),
    TradingVenues: '临溪公共资源交易中心',
    TenderNature: category,
    TenderMethod: '公开招标',
    ConstructionProjectName: site,
    ProjectScale: scale,
    Remark: '<p>资格后审，综合评估法。</p>',
    AnnexFile: attachmentsJson(['contract', '招标委托书']),
    BidProjectListings: [
      listing('立项文件', 0),
      listing('可研批复', 1, '立项文件'),
      listing('资金证明', 2, '立项文件'),
      listing('施工图纸', 3)
    ]
  }
}

/**
 * The first name wins the award in the notices. All three are marked as candidates.
 */
const winners = ['长岭工程有限公司', '望海建设有限公司', '临溪建工集团有限公司']
/**
 * Winners come first and the last bidder is the one whose deposit is kept, so a new bidder should
 * go in the middle. Counts and sums follow the length of this list.
 */
const bidders = [...winners, '磐基岩土工程有限公司', '青岚城建有限公司', '澄江交建有限公司']
/** Two of the bidders had the documents sent by post. */
const sold = { price: 500, byPost: 560, posted: 2 }
/**
 * Start of the running numbers in the settlement of fees: six bidders get 318 to 323.
 */
const receipt = 318
/**
 * Upper limit of a deposit in the total, which otherwise takes 2% of the price. The limit is
 * reached at a price of 40,000,000.
 */
const deposit = 800_000

/** Records from the preparation to the registration of the bidders. */
export function storeTenderRecords(ID: string, { leader, contract, begun }: LineProject, price: number): void {
  const write = writer(ID, leader)
  // With six bidders and two postings, the money from sales is 6 × 500 + 2 × 560 = 4120, the same
  // sum that the settlement rows of `storePerformance` add up to. At a price of 30,000,000 each
  // deposit counts as 600,000, which makes 3,600,000 together.
  write('BidProjectRegistration', {
    StartTime: dateDaysAgo(begun - 44),
    EndTime: dateDaysAgo(begun - 50),
    Address: '交易中心 2 楼窗口',
    RegisteredCount: bidders.length,
    RegisteredMoney: sold.price,
    MailedCount: sold.posted,
    MailedMoney: sold.byPost,
    RegisteredSumMoney: bidders.length * sold.price + sold.posted * sold.byPost,
    SecurityDepositSum: bidders.length * Math.min(deposit, price * 0.02),
    ReceiptNumber: `PJ-0${receipt}`
  })
  write('ProjectSetting', { Key: 'BidRegistrationIsOpen', Value: 'true' })
  // A project may come without a contract. The signing date then falls back to the start of the
  // project, and the name, code and amount stay undefined.
  write('BidProjectContract', {
    ContractStatus: 3,
    ContractNature: '招标代理',
    Name: contract?.name,
    ContractCode: contract?.code,
    ContractRange: '编制文件、组织开评标、办理备案',
    SigningDate: dateDaysAgo(contract?.signed ?? begun),
    AgentCharges: '按中标价差额累进',
    ContractAmount: contract?.amount,
    Remark: '',
    AnnexFile: attachmentsJson(['contract', '招标代理合同'])
  })
  // Three drafts, dated 20, 26 and 32 days after the start. The remark tells what changed, so the
  // first one has none.
  write(
    'BidProjectTenderDoc',
    ...['', '<p>按委托方意见放宽资格条件。</p>', '<p>评标办法改为综合评估法。</p>'].map((Remark, place) => ({
      at: at(begun - 20 - place * 6, '14:20'),
      UserName: leader,
      Producer: pickCyclic(['罗子昂', '谢婉婷'], place),
      TenderPrice: price,
      AnnexFile: attachmentsJson(['contract', `招标文件（第 ${place + 1} 稿）`]),
      Remark
    }))
  )
}

/** What is published, and how many days after the start. */
const published: [name: string, daysLater: number, contents: string[]][] = [
  ['变更答疑', 100, ['工程量清单第 17 项单位更正为 m³。', '顶管段按泥水平衡工艺报价，措施费不另计。', '投标保证金可以用银行保函。']],
  ['补充通知', 104, ['现场踏勘改为周四上午。', '投标截止时间顺延 3 日。']],
  ['中标公示', 155, [`${winners[0]}为第一中标候选人，公示期 3 日。`]],
  ['中标通知书', 176, [`${winners[0]}中标，请于 30 日内签订合同。`]]
]

/** Records from the opening of the bids to the archive. */
export function storeAward(ID: string, { name, leader, begun }: LineProject, price: number): void {
  const write = writer(ID, leader)
  write('BidProjectOpenBid', {
    OpenBidDate: `${dateDaysAgo(begun - 150)} 09:30`,
    CandidateID: JSON.stringify(winners),
    AnnexFile: attachmentsJson(['quantities', '评标汇总表']),
    Remark: '<p>评标委员会 5 人。</p>'
  })
  // The index in `published` is stored as `Type`, so the order of that list carries meaning: from
  // 2 on the winner and the price are added, and 3 takes the project's name. Notices of one type
  // follow each other by four days, so the three answers appear on days 100, 104 and 108, each
  // shown for three days. Only the first of them has a file.
  for (const [Type, [Name, daysLater, contents]] of published.entries())
    write(
      'BidProjectPublicity',
      ...contents.map((Content, place) => ({
        at: at(begun - daysLater - place * 4, '14:20'),
        Type,
        // The notice of an award names the project that was awarded.
        Name: Type === 3 ? name : Name,
        IsShow: true,
        Content,
        StartTime: dateDaysAgo(begun - daysLater - place * 4),
        EndTime: dateDaysAgo(begun - daysLater - place * 4 - 3),
        Url: `https://trade.example/notice/${receipt}`,
        ReleaseDate: dateDaysAgo(begun - daysLater - place * 4),
        ...(Type > 1 && { WinningBidUnit: winners[0], WinningBidPrice: price * 0.953 }),
        AnnexFile: place ? '[]' : attachmentsJson(['pourOrder', Name]),
        Remark: ''
      }))
    )
  write(
    'BidProjectRegistrationDetail',
    ...bidders.map((UnitName, place) => {
      // The last bidder loses the deposit, which fits as long as the winners stand at the front of
      // the list.
      const IsDetained = place === bidders.length - 1
      return {
        UnitName,
        ContactPerson: pickCyclic(['常佑民', '金海燕', '赖志强'], place),
        ContactDetail: String(13800007001 + place * 23),
        IsCandidate: winners.includes(UnitName),
        SecurityDepositType: pickCyclic(['银行转账', '保函'], place),
        OpenBank: '临溪农村商业银行',
        OpeningAccount: '2010 0000 0000 5678',
        SecurityDeposit: deposit,
        // Whether the deposit has arrived, and whether it was refunded.
        IsReturn: true,
        IsToAccount: !IsDetained,
        IsDetained,
        DetentionReason: IsDetained ? '投标文件弄虚作假' : '',
        DetentionFile: IsDetained ? attachmentsJson(['testReport', '不予退还通知书']) : '[]',
        AnnexFile: '[]',
        Remark: ''
      }
    })
  )
  // Archived 240 days after the start, so `begun` has to be at least 240 or the date lies in the
  // future.
  write('BidProjectArchive', {
    Code: `ZB-D-${begun}`,
    ArchiveDate: dateDaysAgo(begun - 240),
    ArchiveUserName: '冯雨晴',
    ArchiveAdminName: '白晓峰',
    AnnexFile: attachmentsJson(['testReport', '归档目录']),
    Remark: ''
  })
  storePerformance(ID, leader, begun)
}

/**
 * Writes what the staff earned and what the sale of documents brought in. The ID of the rates is
 * computed once, because the project's version and each person's row both refer to it.
 */
function storePerformance(ID: string, leader: LineProject['leader'], begun: number): void {
  const write = writer(ID, leader)
  const OrzBidPerformanceVersion_ID = stableId(ID, 'performance rates')
  write('OrzBidPerformanceVersion', { ID: OrzBidPerformanceVersion_ID, Name: '2026 版' })
  write('BidPerformanceVersion', { ID: stableId(ID, 'performance version'), OrzBidPerformanceVersion_ID })
  // The items shift with the place in the list, so the three people come to 5600, 5200 and 4800.
  write(
    'BidProjectPerformance',
    ...(['林若溪', '罗子昂', '谢婉婷'] as const).map((UserName, place) => ({
      UserName,
      OrzBidPerformanceVersion_ID,
      OrzBidPerformanceItems: [
        { Name: '文件编制', TotalAmount: 3200 - place * 600 },
        { Name: '开评标组织', TotalAmount: 1800 + place * 200 },
        { Name: '资料归档', TotalAmount: 600 }
      ]
    }))
  )
  // One row per bidder. The sale dates run from day 44 to day 49 and so stay inside the
  // registration period of days 44 to 50; an eighth bidder would fall outside it.
  write(
    'BidProjectFileSettlementFee',
    ...bidders.map((Construction, place) => {
      // The first two bidders count as 1, the others as 0. A posted copy comes on top of the one
      // that was bought, so these two pay 500 + 560 = 1060 for two copies and the rest 500 for
      // one.
      const MailTenderCount = Number(place < sold.posted)
      return {
        Construction,
        BiddingDate: dateDaysAgo(begun - 44 - place),
        BiddingSinglePrice: sold.price,
        BiddingCount: 1,
        MailTenderPrice: sold.byPost,
        MailTenderCount,
        BiddingTotalAmount: sold.price + sold.byPost * MailTenderCount,
        SellTenderTotalCount: 1 + MailTenderCount,
        ReceiptNumber: `PJ-${String(receipt + place)}`,
        Operator: '谢婉婷',
        UserName: leader,
        DepartmentManager: '林若溪',
        ManagedDate: dateDaysAgo(begun - 52),
        Cashier: '曹志远',
        Accountant: '邓丽华',
        SettlementDate: at(begun - 60, '10:00')
      }
    })
  )
}
