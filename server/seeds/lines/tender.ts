/** Tenders in which the organisation itself takes part. */
import { attachmentsJson } from '../files'
import { commissioned, type Entry, type Line, type LineProject, type Stage, storeLineMenu, storeLineProject, writer } from '../line'
import { dateDaysAgo } from '../make'
import { phoneOf } from '../office/customers'
import { ownContract } from '../ownContracts'
import { storeDocuments } from './parts/documents'
import { storeReceivables } from './parts/money'

const line: Line = { type: 3, code: 'TB', group: '投标项目' }

const entries: Entry[] = [
  ['项目收款', '/ProjectPayment', 'PROJECT_SUMMARY'],
  ['项目资料', '/ProjectDocument']
]
/**
 * Their order is the course of a tender: `done` counts finished stages from the top, and the
 * records further down follow the same order from the second stage on. Inserting or moving a stage
 * therefore needs the same change there.
 */
const stages: Stage[] = [
  ['项目备案', '/RecordsProject', '罗子昂'],
  ['投标报名', '/TbWorkSpace/BidApply', '罗子昂'],
  ['提出质疑', '/TbWorkSpace/RaiseDoubts', '林若溪'],
  ['投标文件编制', '/TbWorkSpace/CompiledBiddingDocuments', '李慧敏'],
  ['投标报价', '/TbWorkSpace/Quotation', '陈思远'],
  ['缴纳保证金', '/TbWorkSpace/PaymentBidSecurity', '曹志远'],
  ['递交投标文件', '/TbWorkSpace/BidingDocumentSend', '谢婉婷'],
  ['开标情况', '/TbWorkSpace/BidingAssessment', '林若溪'],
  ['投标结果', '/TbWorkSpace/BidResult', '林若溪'],
  ['退还保证金', '/TbWorkSpace/ReleasedDeposit', '曹志远'],
  ['投标归档', '/TbWorkSpace/BidingDocumentArchive', '冯雨晴']
]

/**
 * The first tender is under way with 3 of 11 stages done and has no contract, so its unit and
 * price are given directly. The second is complete and takes both from the organisation's own
 * contract for the same site and service, so that the bid price equals the contract amount.
 */
const projects: (LineProject & { price: number })[] = [
  {
    ...{ name: '石桥水厂全过程咨询投标', unit: '石桥水务有限公司', leader: '林若溪', category: '全过程咨询', begun: 48, done: 3 },
    ...{ site: '石桥水厂扩建工程', scale: '日供水 8 万吨', price: 4_880_000 }
  },
  {
    ...{ name: '临溪高铁站西广场监理投标', ...commissioned('临溪高铁站西广场综合体', '监理服务'), leader: '李慧敏' },
    ...{ category: '监理服务', begun: 690, done: 11 },
    ...{ site: '临溪高铁站西广场综合体', scale: '143,000 ㎡', price: ownContract('临溪高铁站西广场综合体', '监理服务').amount }
  }
]

/**
 * An empty remark stays an empty string instead of becoming an empty paragraph, because `&&`
 * returns its left side then. Callers spread the result into their record, which adds both fields
 * at once.
 */
const withPaper = (file: string, remark = '') => ({
  Remark: remark && `<p>${remark}</p>`,
  AnnexFile: attachmentsJson(['contract', file])
})

export default function tender(): void {
  for (const [turn, project] of projects.entries()) {
    const { unit, leader, category, begun, site, scale, price } = project
    // The factor makes the bid about 12 % lower than the limit, matching the 0.12 stored as
    // FloatingScale. A price of 4,880,000 gives a limit of 5,543,680, and their ratio is about
    // 0.88.
    const limit = Math.round(price * 1.136)
    // A tender counts as won once all its stages are done; 3 of 11 gives false and 11 of 11 true.
    // There is no state for a tender that was completed but lost.
    const isWon = project.done === stages.length
    // The opening is 98 days after the start. For the tender begun 48 days ago that is day -50, so
    // it lies 50 days ahead; for the one begun 690 days ago it was 592 days ago. The submission
    // record uses 97, the day before the opening, so change these numbers together.
    const about = {
      OwnerUnit: unit,
      TenderNature: category,
      TenderType: '公开招标',
      FiledOn: dateDaysAgo(begun),
      OpenDate: dateDaysAgo(begun - 98)
    }
    // These are the typed values for the bid result record. The project row spreads them as well,
    // but then replaces the two flags with texts, so its overrides have to stay after the spread.
    const result = {
      IsWinningBid: isWon,
      WinningBidder: isWon ? '岩帆工程咨询有限公司' : '',
      WinningBidPrice: isWon ? price : null,
      FloatingScale: isWon ? 0.12 : null,
      IsRefund: isWon
    }
    const ID = storeLineProject(line, project, turn, {
      stages,
      registered: {
        ...withPaper('招标公告', '资格后审，不接受联合体。'),
        ...about,
        TenderMethod: '公开招标',
        ContactDetail: phoneOf(unit),
        OpenAddress: '临溪公共资源交易中心',
        ProjectScale: scale,
        ContractType: '固定总价',
        ConstructionProjectName: site,
        TenderPrice: limit,
        ChargesType: '按投资额分档',
        IsEbidding: true,
        Department: '招标代理部',
        TenderAgency: '明衡招标代理有限公司'
      },
      ...result,
      // The bids of the other tender haven't been opened yet.
      IsWinningBid: isWon ? '是' : '',
      IsRefund: isWon ? '已退还' : '',
      Operator: '罗子昂'
    })
    // The menu gets the same stages as the project above, so both describe one course of the
    // tender.
    storeLineMenu(line, project, entries, stages)
    // Receivables and documents are stored in the tables of bid agency.
    if (isWon) storeReceivables('Bid', project, ID, price)
    // Documents are stored for the open tender as well, unlike receivables, which need a won one.
    storeDocuments('Bid', ID, leader)
    const write = writer(ID, leader)
    // The organisation itself must stay first, because place 0 gets the winning status, the best
    // remark and exactly `price`. The others offer 188,400 more per place, with scales of 0.095
    // and about 0.07 instead of 0.12.
    const bidders = ['岩帆工程咨询有限公司', '明理工程管理有限公司', '恒正监理有限公司']
    /** The records of each stage after the registration. */
    const records: [entity: string, ...rows: object[]][] = [
      [
        'TenderProjectRegistration',
        {
          ...withPaper('报名回执', '报名资料原件由罗子昂带至现场核验。'),
          Name: unit,
          IsParticipate: true,
          RegistrationDate: dateDaysAgo(begun - 20),
          RegistrationNo: `BM-${begun}`
        }
      ],
      [
        'TenderRaiseDoubts',
        {
          ...withPaper('答疑纪要', '已就<b>总监到岗天数</b>和酬金支付节点提出两点疑问。'),
          IsDoubts: true,
          IsSummary: true,
          AnswerDeadline: dateDaysAgo(begun - 38)
        }
      ],
      [
        'TenderProjectFile',
        { ...withPaper('技术标（终稿）'), TenderType: JSON.stringify(['资格标', '技术标', '商务标']), EvaluatBidMethod: true }
      ],
      ['TenderProjectQuotes', withPaper('报价测算表', '按限价下浮 12 %，已经总经理确认。')],
      [
        'TenderProjectSecurityDeposit',
        {
          ...withPaper('保证金缴纳凭证'),
          IsPayDeposit: true,
          SecurityDepositAmount: 80_000,
          SecurityDepositNature: '银行转账',
          StartDate: dateDaysAgo(begun - 80),
          EndDate: dateDaysAgo(begun - 170)
        }
      ],
      [
        'TenderProjectSubmit',
        { ...withPaper('递交签收单'), SubmitDate: dateDaysAgo(begun - 97), Recipient: '招标代理窗口', Address: '交易中心 3 号厅' }
      ],
      [
        'TenderProjectBidInfo',
        ...bidders.map((Name, place) => ({
          ...withPaper('投标报价书'),
          OpenDate: dateDaysAgo(begun - 98),
          OpenAddress: '交易中心 3 号厅',
          Name,
          TenderLimitPrice: limit,
          BidOffer: price + place * 188_400,
          FloatingScale: 0.12 - place * 0.025,
          Details: place ? '资格审查通过。' : '技术标得分第一，资格审查通过。',
          WinningStatus: place ? 0 : 1
        }))
      ],
      ['TenderProjectBidResult', { ...withPaper('中标通知书', '七日内签订合同。'), ...result }],
      [
        'TenderProjectRefund',
        { ...withPaper('退款回单'), IsRefunded: true, RefundedDate: dateDaysAgo(begun - 135), RefundedAmount: 80_000 }
      ],
      [
        'TenderProjectArchive',
        {
          ...withPaper('电子标书', '含电子签章文件。'),
          Code: `TB-D-${begun}`,
          ArchiveDate: dateDaysAgo(begun - 150),
          ArchiveUserName: '冯雨晴',
          ArchiveAdminName: '白晓峰'
        }
      ]
    ]
    // The list starts with the second stage, so taking `done` entries also includes the stage in
    // progress. With 3 stages done, registration, doubts and the bid file are written, which are
    // stages 2 to 4. With 11 done, the slice simply ends after the ten entries there are. Rows of
    // later stages are built but not stored.
    for (const [entity, ...rows] of records.slice(0, project.done)) write(entity, ...rows)
  }
}
