/**
 * The cards of the dashboards by their component numbers. Each has a request, and a component that renders the response (`barData`). Cards
 * that only show their settings send no request, and are omitted without settings.
 */
import { h } from 'vue'
import * as api from '@/api/ConfigCenter'
import { GetMilestone } from '@/api/commons'
import Chart from '@/components/Chart.vue'
import BarChart from '@/components/charts/barChart.vue'
import Dynamic from '@/components/charts/dynamic.vue'
import { hazardLevels } from '@/components/charts/hazardLevels'
import Milestone from '@/components/charts/Milestone.vue'
import { loadIssues, loadPayments } from '@/components/charts/projectFigures'
import QSproblem from '@/components/charts/QSproblem.vue'
import QSproblemSe from '@/components/charts/QSproblemSe.vue'
import RingChart from '@/components/charts/ringChart.vue'
import Shares from '@/components/charts/Shares.vue'
import RichText from '@/components/RichText.vue'
import { parseList } from '@/entities/json'
import { kanbanList } from '@/store/keys'
import { where } from '@/utils/where'
import AdviceNote from './AdviceNote.vue'
import BidFile from './BidFile.vue'
import BidOpen from './BidOpen.vue'
import { type Card, card, chart, feed, filled, headline, inProject, posts, quiet, records, setting, share } from './card'
import * as charts from './charts'
import IframeBox from './IframeBox.vue'
import ImgClass from './ImgClass.vue'
import Opener from './Opener.vue'
import ProblemCount from './ProblemCount.vue'
import ProComparison from './ProComparison.vue'
import StageMoney from './StageMoney.vue'
import TimeStep from './TimeStep.vue'
import WaterFallChart from './WaterFallChart.vue'

/**
 * One definition serves cards 3 and 37, so a change here affects both.
 */
const permits = card(at => api.getReportApproval(inProject(at), quiet), TimeStep)
/**
 * Builds a card on the investment request that differs only in its chart: cards 19 and 47 stack
 * the items by version, card 32 draws a series for each version. An empty `dataList` makes
 * `filled` return `undefined`, so the chart options never have to deal with a response without
 * costs.
 */
const costs = (option: (data: charts.Costs) => Record<string, unknown>) =>
  card(at => filled(api.getInvestmentControl({ ...inProject(at), level: 0 }, quiet), 'dataList'), chart(option))
/**
 * Shared by cards 23 and 101. Rows whose amounts are all zero must come back as an empty list,
 * which the test of this table checks.
 */
const payments = card(({ project }) => loadPayments(project), BarChart)
/**
 * Shared by cards 26 and 71. The list in `Contract` decides whether there is data: when it is
 * empty, the headline is dropped too, even if the response carries a sum.
 */
const tenders = card(
  at => filled(api.getBidStart(inProject(at), quiet), 'Contract'),
  ({ barData: { Contract, ContractSignedMoneySum } }) => [
    headline('目标成本金额:', ContractSignedMoneySum),
    h(Chart, { option: charts.lineChart(Contract) })
  ]
)
/**
 * Cards 92 and 93 share this definition, because the filter comes from the first two characters of
 * the card's title: '质量问题' asks for `QSType` '质量', and '安全问题' for '安全'. A title that begins with
 * other characters changes what is requested, so renaming such a card isn't merely cosmetic.
 */
const problems = card(at => api.getProjectQSCount({ ...inProject(at), where: where`QSType=${at.name.slice(0, 2)}` }, quiet), ProblemCount)
/**
 * Merges two kinds of records into one feed. Their date and text fields have different names,
 * which `posts` maps to the common ones.
 */
const samples = card(async at => {
  // The requests run in parallel, and a failure of either one fails the whole card.
  const [witnessed, left] = await Promise.all([api.getSampleList(inProject(at), quiet), api.getProjectExitWitness(inProject(at), quiet)])
  // `posts` cuts each list to 10 by itself, so the card shows up to 20 entries. The witnessed
  // samples come first as a block; the two lists aren't sorted together by date.
  return [...posts(witnessed, 'SamplingDate', 'EngineeringSite'), ...posts(left, 'ProcessingDate', 'MaterialName')]
}, Dynamic)

/** The comments are the usual titles of the cards. */
export const cards: Record<number, Card> = {
  3: permits, // 报批报建
  6: { load: ({ project }) => project, component: WaterFallChart }, // 施工进度计划
  19: costs(charts.diaStacking), // 投资控制
  20: card(async at => (await api.getContract({ ...inProject(at), where: where`DataType=${0}` }, quiet)).Contract, RingChart), // 合同类别
  21: card(async at => {
    // 合同变更
    const { Contract, ContractCount } = await api.getNewAlteration({ ...inProject(at), where: where`DataType=${1}` }, quiet)
    // Each share is a fraction of the total count, not a percentage: 3 of 12 changes give 0.25.
    // With a total of 0, `share` returns 0 instead of dividing. An empty `Contract` yields an
    // empty list, which the card shows as having no data.
    return Contract.map(({ Key, Count }) => ({ name: Key, share: share(Count, ContractCount) }))
  }, shares),
  23: payments, // 合同支付
  25: feed('现场动态'),
  26: tenders, // 招标类别
  27: card(
    // 合约规划
    at => filled(api.getContractAndBid(inProject(at), quiet), 'Contract'),
    ({ barData: { Contract, TargetCostSum } }) => [
      headline('目标成本金额:', TargetCostSum),
      h(Shares, { list: Contract.map(({ Key, TargetCost }) => ({ name: Key, share: share(TargetCost, TargetCostSum) })) })
    ]
  ),
  28: card(at => api.getVisa(inProject(at), quiet), chart(charts.visa)), // 签证
  30: card(
    // 里程碑
    ({ project }) => GetMilestone({ param: [project] }, quiet),
    ({ barData }) => h(Milestone, { mileList: barData })
  ),
  31: card(({ project }) => loadIssues(project), QSproblem), // 安全质量问题
  32: costs(charts.moreLineChart), // 投资控制
  37: permits, // 报批报建
  47: costs(charts.diaStacking), // 投资控制
  53: feed('现场动态'),
  54: samples, // 见证与退场
  55: records(api.getParallelTestingList, 'CheckTime', 'CheckArea'), // 平行检验
  56: records(api.getProjectSideStation, 'StartTime', 'SiteOperation'), // 旁站
  57: records(api.getProjectVisitsg, 'TourTime', 'TourEngineeringSite'), // 巡视
  58: records(api.getProjectAcceptance, 'AcceptanceDate', 'AcceptanceSite'), // 验收
  59: feed('现场航拍'),
  60: setting('上传视频', Opener),
  64: {
    // 投资估算
    has: settings => kanbanList.value.some(({ ID }) => ID === settings.菜单绑定),
    // The setting holds the ID of a menu entry, while the surveys are filtered by that entry's
    // token, so the ID is translated first. `has` looks for the same entry in the same list, which
    // means a card bound to an entry that isn't in `kanbanList` counts as having nothing to show.
    async load(at) {
      const token = kanbanList.value.find(({ ID }) => ID === at.settings.菜单绑定)?.Token ?? ''
      // Only the first survey is used, even if several match the token.
      const [survey] = await api.getSurveyInfo({ ...inProject(at), where: where`NavToken=${token}` }, quiet)
      // The figures lie inside a serialized list, under `List` of its first element. If that
      // element or its `List` is absent, the result is an empty list, which stands for no data, so
      // `tzestimate` can rely on getting an array.
      return parseList<{ List: [] }>(survey?.ProjectSurveyParams)[0]?.List ?? []
    },
    component: chart(charts.tzestimate)
  },
  65: setting('富文本', ({ barData }: { barData: string }) => h(RichText, { html: barData })),
  67: setting('上传图片', ImgClass),
  68: setting('CAD图纸', Opener),
  69: card(at => api.getSchemeComparison({ ...inProject(at), order: 'CreatedTime desc' }, quiet), ProComparison), // 方案比选
  70: card(at => filled(api.getBidOpen(inProject(at), quiet), 'BidOpen'), BidOpen), // 开标情况
  71: tenders,
  72: card(at => filled(api.getAdviceNotes(inProject(at), quiet), 'Title'), AdviceNote), // 中标公告
  73: card(at => api.getBidState(inProject(at), quiet), chart(charts.bidState)), // 招标进度
  74: card(at => api.getBidFile(inProject(at), quiet), BidFile), // 招标文件
  75: card(at => api.getImplementationProgress(inProject(at), quiet), RingChart), // 实施进展
  76: card(at => api.getBidProjectStageMoney(inProject(at), quiet), StageMoney), // 各阶段金额
  82: card(
    // 合同金额
    at => filled(api.getContractMoney({ ...inProject(at), where: where`ProjectBidStart!=${null}` }, quiet), 'Contract'),
    ({ barData }) => [
      headline('合约总金额:', barData.ContractSignedMoneySum),
      h(Shares, {
        list: barData.Contract.map(({ Key, ContractSignedMoney }) => ({
          name: Key || '无类别',
          share: share(ContractSignedMoney, barData.ContractSignedMoneySum),
          amount: ContractSignedMoney ?? 0
        }))
      })
    ]
  ),
  84: setting('地址', IframeBox),
  85: card(at => api.getDrawingChange(inProject(at), quiet), RingChart), // 设计变更
  86: card(
    // 图纸会审
    async at =>
      (await api.getDrawingreview(inProject(at), quiet)).map(({ Name, Count, Finished }) => ({
        name: Name,
        share: share(Finished, Count),
        decimals: 2
      })),
    shares
  ),
  92: problems, // 质量问题
  93: problems, // 安全问题
  95: {
    // 危险源等级
    has: settings => settings.类别,
    ...card(
      at => api.getProjectQSbyLevelNew({ ...inProject(at), where: where`QSType=${String(at.settings.类别)}` }, quiet),
      chart(hazardLevels)
    )
  },
  96: card(at => api.getQuality(inProject(at), quiet), QSproblemSe), // 质量分布
  101: payments, // 合同支付
  103: card(at => api.getSafe(inProject(at), quiet), QSproblemSe) // 安全分布
}

/**
 * Has to stay a function declaration: `cards` refers to it while the module is being evaluated,
 * and a `const` at this place wouldn't be initialized yet. It passes the list on untouched, so
 * extra fields such as `decimals` of card 86 reach `Shares`.
 */
function shares({ barData }: { barData: { name: string; share: number }[] }) {
  return h(Shares, { list: barData })
}
