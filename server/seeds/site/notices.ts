/*
 * Seeds the rectification notices of a site, one set for safety and one for quality. Both come
 * from the same factory, which turns a text with its prepared reply into a notice, and the turn
 * decides whether that reply has arrived. Notices also point to issues of the same site and type,
 * which are looked up with issuesOf.
 */
import { personText } from '../../people'
import { attachmentsJson, type FileKey } from '../files'
import { type Site, seedSiteRecords } from '../fill'
import { at, dateDaysAgo, stableId } from '../make'
import { userByName } from '../people'
import { issuesOf } from './issues'

/**
 * The reply belongs to the findings in the same entry and answers them point by point, so change
 * the two together. It is only shown for notices that count as replied.
 */
const safety: [name: string, text: string, reply: string, photos: FileKey[]][] = [
  [
    '周安全检查整改通知',
    '临边防护缺失 2 处，配电箱未上锁 3 处，动火证过期 1 份。',
    '防护已恢复，箱门上锁，动火证重新办理。',
    ['roof', 'facade']
  ],
  ['高支模搭设整改通知', '立杆垫板悬空、扫地杆缺失，预压前必须整改完毕。', '垫板垫实，扫地杆补设，申请复验。', ['props']],
  ['塔式起重机专项检查整改通知', '2 号塔机力矩限制器偏差 8 %，信号工证件过期 1 人。', '限制器重新标定，信号工已更换。', ['aerial']],
  ['基坑周边堆载整改通知', '基坑边 2 m 内堆放钢管，监测点被遮挡。', '材料清运完毕，监测点恢复。', ['pit']]
]
const quality: typeof safety = [
  ['混凝土外观质量整改通知', '剪力墙根部蜂窝 3 处，须按修补方案处理并留存影像。', '按方案修补完成，养护满 7 天后报验。', ['defect']],
  ['钢筋工程整改通知', '顶板钢筋间距超差 6 跨，保护层垫块缺失。', '补筋并增设垫块，复测合格。', ['rebar', 'deck']],
  ['防水卷材整改通知', '搭接宽度不足 3 处，管根附加层宽度不够。', '加贴盖条，附加层重做。', ['roof']],
  ['砌体工程整改通知', '顶部斜砌间隔不足 14 天，拉结筋长度不够。', '拆除重做，拉结筋按图加长。', ['brick']]
]

/**
 * The menu is part of the stable ID, which keeps safety and quality notices with the same project
 * and turn apart. The type also selects the issues: the first four turns link the issue at their
 * own position, and the slice gives an empty list where there are fewer issues.
 */
const noticesOf = (QSType: '安全' | '质量', menu: string, texts: typeof safety) => (site: Site) =>
  seedSiteRecords(site, 'RectificationNotice', menu, texts.length, ({ turn, by, daysAgo, pick }) => {
    const [name, text, reply, photos] = pick(texts)
    // Turns 0 and 1 are still open, 2 to 4 have a reply, and 5 would be open again. The reply's
    // text, its time and the archive flag all depend on this. The reply comes three days after the
    // check but not later than today: a check 1 day ago would give -2, which is raised to 0.
    const IsReply = turn > 1 && turn % 5 !== 0
    return {
      ID: stableId(site.project, menu, turn),
      Name: `${name}（第 ${48 - turn} 号）`,
      CheckDate: dateDaysAgo(daysAgo),
      ReplyDeadline: dateDaysAgo(daysAgo - 7),
      CheckUsers: personText(userByName(by)),
      AnnexFile: attachmentsJson(...photos),
      ConstructionUnit: '',
      QSType,
      DateType: '日常',
      Sponsor: '监理',
      Description: `<p>经检查，你单位承建的工程存在以下问题，请于期限内整改并书面回复：</p><p>${text}</p><p>{安全任务}</p>`,
      QSProblems_ID: turn < 4 ? issuesOf(site, QSType).slice(turn, turn + 1) : [],
      IsReply,
      ReplyContent: IsReply ? reply : '',
      ReplyDateTime: IsReply ? at(Math.max(daysAgo - 3, 0), '15:40') : null,
      IsArchive: turn > 2 && IsReply
    }
  })

const safetyNotices = noticesOf('安全', '安全整改通知单', safety)
const qualityNotices = noticesOf('质量', '质量整改通知单', quality)

export default [safetyNotices, qualityNotices]
