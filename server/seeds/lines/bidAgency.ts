/** Tenders that the organisation runs for clients. */
import { annex } from '../files'
import { at, day, idOf, list, pick } from '../make'
import { storeDocuments } from './documents'
import { type Entry, type Line, type LineProject, type Stage, storeLineMenu, storeLineProject, writer } from './line'
import { storeReceivables } from './money'

const line: Line = { type: 2, code: 'ZB', group: '招标代理' }

const entries: Entry[] = [
  ['项目收款', '/ProjectPayment', 'PROJECT_SUMMARY'],
  ['绩效核算', '/Performance', 'PROJECT_COST'],
  ['工本费结算', '/DocumentSettlementFee', 'PAYMENTSTATISTICS'],
  ['项目资料', '/ProjectDocument']
]
const stages: Stage[] = [
  ['项目登记', '/RecordsRegister', '罗子昂'],
  ['委托合同签订', '/ContractCommissionedSign', '林若溪'],
  ['招标文件编制', '/BiddingDocuments', '罗子昂'],
  ['报名登记', '/Register', '谢婉婷'],
  ['报名登记（网上）', '/Register_wp', '谢婉婷'],
  ['报名登记（函件）', '/Register_hw', '谢婉婷'],
  ['变更答疑', '/ChangeAnswer', '罗子昂'],
  ['变更答疑（网上）', '/ChangeAnswer_wp', '罗子昂'],
  ['补充通知', '/Anotice', '罗子昂'],
  ['补充通知（网上）', '/Anotice_wp', '罗子昂'],
  ['开标评标', '/BidAssessment', '林若溪'],
  ['中标公示', '/Publicity', '谢婉婷'],
  ['中标通知', '/NoticeOfAward', '林若溪'],
  ['退还保证金', '/DepositReleased', '谢婉婷'],
  ['退还保证金（网上）', '/DepositReleased_wp', '谢婉婷'],
  ['项目资料', '/ProjectDocument', '谢婉婷'],
  ['工程归档', '/EngineeringArchive', '冯雨晴']
]

const projects: LineProject[] = [
  { name: '云岭路综合管廊施工招标', unit: '临溪新城建设投资有限公司', leader: '林若溪', category: '施工招标', begun: 190, done: 12 },
  { name: '档案馆新馆设计招标', unit: '临溪市档案馆', leader: '罗子昂', category: '设计招标', begun: 75, done: 4 }
]

export function bidAgency(): void {
  for (const [turn, project] of projects.entries()) {
    const { name, unit, leader, category, begun } = project
    const price = 268_400_000 / (1 + turn * 30)
    const isWon = !turn
    const ID = storeLineProject(line, project, turn, stages, {
      Code: `ZB-${begun}`,
      TenderPrice: price,
      WinningBidPrice: isWon ? price * 0.953 : null,
      OwnerUnit: unit,
      TenderMethod: '公开招标',
      FiledOn: day(begun),
      OpenBidDate: isWon ? day(begun - 60) : null,
      WinningBidUnit: isWon ? '长岭工程有限公司' : '',
      WinningBidContact: isWon ? '盛佳宁' : '',
      ContactDetail: '13800005027',
      ContractStatus: Number(isWon),
      ContractAmount: 380_000,
      BidProjectStatus: Number(isWon),
      Department: '招标代理部',
      Operator: '谢婉婷'
    })
    storeLineMenu(line, project, entries, stages)
    storeReceivables('Bid', { project: ID, name, unit, leader, fee: 380_000, contract: `YF-ZB-${String(32 - turn)}` })
    storeDocuments('Bid', ID, leader)
    const write = writer(ID, leader)
    const listing = (Name: string, place: number, parent?: string) => ({
      ID: idOf(ID, 'listing', Name),
      Parent_ID: parent ? idOf(ID, 'listing', parent) : null,
      Name,
      IsCollection: true,
      IsElectronicVersion: place % 2 === 0,
      IsPaper: place !== 2,
      Remark: ''
    })
    write('BidProjectInfo', {
      ProjectInfo: { ID, Name: name },
      ProjectCode: `ZB-${begun}`,
      UserName: leader,
      Operator: '谢婉婷',
      OwnerUnit: unit,
      ContactDetail: '13800005027',
      FiledOn: day(begun),
      TradingVenues: '临溪市公共资源交易中心',
      TenderNature: category,
      TenderMethod: '公开招标',
      ConstructionProjectName: '云岭路综合管廊',
      ProjectScale: '全长 4.3 km',
      Remark: '<p>资格后审，综合评估法。</p>',
      AnnexFile: annex('contract'),
      BidProjectListings: [
        listing('立项文件', 0),
        listing('可研批复', 1, '立项文件'),
        listing('资金证明', 2, '立项文件'),
        listing('施工图纸', 3)
      ]
    })
    write('BidProjectRegistration', {
      StartTime: day(begun - 30),
      EndTime: day(begun - 36),
      Address: '交易中心 2 楼窗口',
      RegisteredCount: 9,
      RegisteredMoney: 500,
      MailedCount: 2,
      MailedMoney: 560,
      RegisteredSumMoney: 5620,
      SecurityDepositSum: 7_200_000,
      ReceiptNumber: 'PJ-0318'
    })
    write('Setting', { Key: 'BidRegistrationIsOpen', Value: 'true' })
    write('BidProjectContract', {
      ContractStatus: 3,
      ContractNature: '招标代理',
      Name: `${name}代理合同`,
      ContractCode: `YF-ZB-${String(32 - turn)}`,
      ContractRange: '编制文件、组织开评标、办理备案',
      SigningDate: day(begun - 8),
      AgentCharges: '按中标价差额累进',
      ContractAmount: 380_000,
      Remark: '',
      AnnexFile: annex('contract')
    })
    write(
      'BidProjectTenderDoc',
      ...list(22, place => ({
        UserName: leader,
        Producer: pick(['罗子昂', '谢婉婷'], place),
        TenderPrice: price,
        AnnexFile: annex('contract'),
        AuditStatus: pick([3, 2, 1, 0], place),
        Remark: `<p>第 ${22 - place} 稿</p>`
      }))
    )
    const bidders = ['长岭工程有限公司', '望海建设有限公司', '临溪建工集团有限公司']
    write('BidProjectOpenBid', {
      OpenBidDate: `${day(begun - 60)} 09:30`,
      CandidateID: JSON.stringify(bidders),
      AnnexFile: annex('quantities'),
      Remark: '<p>评标委员会 5 人。</p>'
    })
    for (const [Type, Name] of ['变更答疑', '补充通知', '中标公示', '中标通知书'].entries())
      write(
        'BidProjectPublicity',
        ...list(Type < 2 ? 22 : 2, place => ({
          Type,
          Name,
          IsShow: place % 2 === 0,
          Content: pick(['工程量清单第 17 项单位更正为 m³。', '投标截止时间顺延 3 日。', '现场踏勘改为周四上午。'], place),
          StartTime: day(begun - 62),
          EndTime: day(begun - 65),
          Url: 'https://trade.example/notice/318',
          ReleaseDate: day(begun - 66),
          WinningBidUnit: bidders[0],
          WinningBidPrice: price * 0.953,
          AnnexFile: annex('pourOrder'),
          Remark: ''
        }))
      )
    write(
      'BidProjectRegistrationDetail',
      ...[...bidders, '磐基岩土工程有限公司', '青岚城建有限公司', '澄江交建有限公司'].map((UnitName, place) => ({
        UnitName,
        ContactPerson: pick(['盛佳宁', '霍志远', '殷浩'], place),
        ContactDetail: String(13800007001 + place * 23),
        IsCandidate: place < 3,
        SecurityDepositType: pick(['银行转账', '保函'], place),
        OpenBank: '临溪农村商业银行',
        OpeningAccount: '2010 0000 0000 5678',
        SecurityDeposit: 800_000,
        IsReturn: place > 0,
        IsToAccount: place > 2,
        IsDetained: place === 5,
        DetentionReason: place === 5 ? '投标文件弄虚作假' : '',
        DetentionFile: place === 5 ? annex('testReport') : '[]',
        AnnexFile: '[]',
        AuditStatus: place > 2 ? 3 : 1,
        Remark: ''
      }))
    )
    write('BidProjectArchive', {
      Code: `ZB-D-${begun}`,
      ArchiveDate: day(2),
      ArchiveUserName: '冯雨晴',
      ArchiveAdminName: '白晓峰',
      AnnexFile: annex('testReport'),
      Remark: ''
    })
    storePerformance(ID, leader)
  }
}

function storePerformance(ID: string, leader: LineProject['leader']): void {
  const write = writer(ID, leader)
  const OrzBidPerformanceVersion_ID = idOf('bid performance version')
  write('BidPerformanceVersion', { ID: idOf(ID, 'performance version'), OrzBidPerformanceVersion_ID })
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
  write(
    'BidProjectFileSettlementFee',
    ...list(22, place => ({
      Construction: pick(['长岭工程有限公司', '望海建设有限公司', '临溪建工集团有限公司'], place),
      BiddingDate: day(100 + place),
      BiddingSinglePrice: 500,
      BiddingCount: 1 + (place % 3),
      MailTenderPrice: 560,
      MailTenderCount: place % 2,
      BiddingTotalAmount: 500 * (1 + (place % 3)) + 560 * (place % 2),
      SellTenderTotalCount: 1 + (place % 3) + (place % 2),
      ReceiptNumber: `PJ-${String(318 + place)}`,
      Operator: '谢婉婷',
      UserName: leader,
      DepartmentManager: '林若溪',
      ManagedDate: day(98 + place),
      Cashier: '曹志远',
      Accountant: '邓丽华',
      SettlementDate: at(90, '10:00')
    }))
  )
}
