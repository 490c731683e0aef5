import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { day, pickCyclic } from '../make'

type News = [name: string, content: string, files: FileKey[]]

const news: News[] = [
  ['大剧院首榀钢桁架成功吊装', '历时 3 小时 40 分，重 86 吨的首榀主桁架精准就位，标志着屋盖工程进入关键阶段。', ['hero', 'facade']],
  ['项目通过省级文明工地中期检查', '检查组对实名制管理、扬尘控制和样板引路给予肯定，并提出 4 条改进建议。', ['aerial']],
  ['地下结构全面封顶', '比计划滞后 4 天，项目部已调整主体流水段，确保总工期不变。', ['pour', 'deck']],
  ['应急演练走进工地', '以基坑渗漏为背景，监理、总包和监测单位联合演练，12 分钟内完成封堵。', ['pit']],
  ['质量样板区对外开放', '钢筋、砌体、防水和机电样板同步展示，接待兄弟项目参观 5 批。', ['brick', 'rebar']]
]
const announcements: News[] = [
  ['关于加强夜间施工管理的通知', '22:00 后禁止产生强噪声的作业；确需连续浇筑的，提前三天办理许可并公告居民。', ['pourOrder']],
  ['关于更换门禁卡的通知', '旧卡于本月底失效，请各班组凭劳动合同到资料室更换。', []],
  ['台风蓝色预警响应通知', '塔机臂架自由旋转，外架加固，低洼处撤离设备，值班电话 24 小时畅通。', ['aerial']],
  ['第 10 期进度款申报安排', '申报资料于 25 日前提交造价组，逾期并入下一期。', ['quantities']],
  ['节假日值班安排', '监理部每日两人值班，旁站计划见附件。', ['monthlyReport']]
]

const newsOf = (menu: string, texts: News[]) => (site: Site) =>
  seedSiteRecords(site, 'ProjectNews', menu, 25, ({ turn, daysAgo }) => {
    const [Name, Content, files] = pickCyclic(texts, turn)
    const AuditStatus = auditStatus(turn + 2)
    return {
      NewsCategory: menu,
      Name,
      CreatedTime: `${day(daysAgo)}T00:00:00`,
      Weather: pickCyclic(['晴 24 ℃', '多云 21 ℃', '小雨 18 ℃', '阴 20 ℃'], turn),
      Content: `<p>${Content}</p>`,
      AnnexFile: attachmentsJson(...files),
      Receiver: '[]',
      IsArchive: turn > 15,
      AuditStatus,
      CurrentTaskName: AuditStatus === 2 ? '部门经理审核' : ''
    }
  })

const siteNews = newsOf('工程新闻', news)
const siteAnnouncements = newsOf('通知公告', announcements)

export default [siteNews, siteAnnouncements]
