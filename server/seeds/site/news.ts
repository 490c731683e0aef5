/*
 * Seeds the news and the announcements of a site from two lists of fixed texts. Both menus store
 * the same entity and differ only in their category and texts, so one factory builds a seeding
 * function for each. The default export is the pair of these functions, which do nothing until
 * they are called with a site.
 */
import type { Work } from '../calendar'
import { type Attachment, attachmentsJson } from '../files'
import { auditStatus, type Site, seedSiteRecords } from '../fill'
import { pickCyclic } from '../make'

/**
 * Only texts about a work that depends on the site's progress name one. It makes the title go
 * through place, while the others keep their title as it is.
 */
type News = [name: string, content: string, files: Attachment[], work?: Work]

const news: News[] = [
  ['项目通过文明工地检查', '检查组对实名制管理、扬尘控制和样板引路给予肯定，并提出 4 条改进建议。', ['aerial']],
  ['顶板开始浇筑', '采用两台汽车泵连续作业，监理全程旁站，后续工序按计划衔接。', ['pour', 'deck'], '浇筑'],
  ['应急演练走进工地', '以基坑渗漏为背景，监理、总包和监测单位联合演练，12 分钟内完成封堵。', ['pit']],
  ['质量样板区接待参观', '钢筋、砌体、防水和机电样板同步展示，兄弟项目现场交流做法。', ['brick', 'rebar']],
  ['拼装进展顺利', '重 86 吨的主桁架分三段拼装，接口复测全部合格，屋盖工程按计划推进。', ['hero', 'facade'], '钢屋盖']
]
const announcements: News[] = [
  ['关于加强夜间施工管理的通知', '22:00 后禁止产生强噪声的作业；确需连续浇筑的，提前三天办理许可并公告居民。', []],
  ['关于更换门禁卡的通知', '旧卡于本月底失效，请各班组凭劳动合同到资料室更换。', []],
  ['大风天气应对通知', '塔机臂架自由旋转，外架加固，材料压实，值班电话 24 小时畅通。', ['aerial']],
  ['进度款申报安排', '申报资料于 25 日前提交造价组，逾期并入下一期。', [['quantities', '申报资料清单']]],
  ['周末值班安排', '监理部每日两人值班，旁站计划见附件。', [['monthlyReport', '值班表']]]
]

/**
 * Takes the menu first and the site later. The number of records is the length of the list, so
 * adding a text also adds a record. Records after turn 3 are archived, which with five texts is
 * just the last one.
 */
const newsOf = (menu: string, texts: News[]) => (site: Site) =>
  seedSiteRecords(site, 'ProjectNews', menu, texts.length, ({ turn, place, pick }) => {
    const [name, Content, files, work] = pick(texts)
    // Kept in a variable because the name of the current task depends on it: only status 2 has a
    // task, and for the others the name stays empty.
    const AuditStatus = auditStatus(turn + 2)
    return {
      NewsCategory: menu,
      Name: work ? place(name, work) : name,
      Weather: pickCyclic(['晴', '多云', '小雨', '阴'], turn),
      Content: `<p>${Content}</p>`,
      AnnexFile: attachmentsJson(...files),
      Receiver: '[]',
      IsArchive: turn > 3,
      AuditStatus,
      CurrentTaskName: AuditStatus === 2 ? '部门经理审核' : ''
    }
  })

const siteNews = newsOf('工程新闻', news)
const siteAnnouncements = newsOf('通知公告', announcements)

export default [siteNews, siteAnnouncements]
