/*
 * Seeds the tasks of a site together with their replies and handovers. Each task is built from a
 * table entry, and its state, taken from the turn, decides the actual dates, the completion, the
 * audit status and whether others have received it. Replies are stored from within the callback as
 * a side effect, while handovers are nested in the returned row. Both need the task's ID, which is
 * therefore calculated before the row.
 */
import { attachmentsJson, type FileKey } from '../files'
import { type Site, seedSiteRecords } from '../fill'
import { at, dateDaysAgo, pickCyclic, stableId } from '../make'
import { type Name, peopleJson, userByName } from '../people'
import { store } from '../store'

/**
 * The person is responsible only on the main site; smaller sites give all their tasks to 王建国.
 */
type Task = [title: string, text: string, person: Name, tags: string[], files: FileKey[]]

const tasks: Task[] = [
  ['进度款工程量核对', '核对顶板、钢筋和模板工程量，差异项附计算式。', '许静怡', ['造价'], ['quantities']],
  ['月度安全检查通报', '汇总本月 23 项隐患的整改情况，提出下月重点。', '孙晓燕', ['安全'], []],
  ['蜂窝麻面修补复验', '修补满 7 天后回弹并留影像，形成闭合记录。', '赵文博', ['质量'], ['defect']],
  ['幕墙样板段验收准备', '通知四方单位，准备淋水试验设备和验收表。', '丁卫东', ['幕墙'], ['facade']],
  ['钢屋盖吊装监理细则', '按专家意见补充监测频率和应急流程，经总工审核后下发。', '王建国', ['钢结构', '危大工程'], []],
  ['消防主管改走梁下的变更办理', '取得设计书面意见后办理变更单，同步 BIM 模型。', '吴振宇', ['机电', '变更'], []],
  ['地基基础分部资料归档', '按城建档案要求组卷，缺漏项列清单催交。', '冯雨晴', ['资料'], []],
  ['舞台机械技术规格书复核', '核对荷载、噪声和联锁要求，形成答疑意见。', '罗子昂', ['招标'], []],
  ['车库基坑监测报告审查', '重点看支撑拆除后的变形数据和报警处置记录。', '郑海涛', ['基坑'], ['pitPlan']]
]

/** 0 draft, 1 in progress, 2 finished. Newest first. */
const states = [0, 1, 1, 2, 1, 2, 2, 2, 2]

/**
 * The table is used for three rounds of nine tasks. Planned ends lie 10 days after the start, and
 * actual ends 8 to 11 days after it, so some tasks finish early and some a day late. Math.max
 * keeps actual ends out of the future.
 */
export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectOther', '工作任务', tasks.length * 3, ({ turn, daysAgo, pick }) => {
    const [Title, Description, person, tags, files] = pick(tasks)
    // handovers() drops this person from the receivers, so nobody hands a task to themselves: a
    // task of 赵文博 has two entries instead of three.
    const responsible = site.isMain ? person : '王建国'
    // Only the first nine turns follow the table of states; older tasks are finished. Turn 0 is
    // the draft, and turns 1, 2 and 4 are in progress.
    const BasicTaskStatus = turn < 9 ? pickCyclic(states, turn) : 2
    // Finished tasks are at 100 %. The others multiply by their state, which gives 0 for a draft
    // and 34, 43 and 61 for turns 1, 2 and 4.
    const isDone = BasicTaskStatus === 2
    const ID = stableId(site.project, 'task', turn)
    // Only tasks in progress have a conversation. The replies are stored before the task's own row
    // is returned, which works because the ID is already known.
    if (BasicTaskStatus === 1) storeReplies(site, ID, daysAgo)
    return {
      ID,
      Title,
      Description,
      SysUser_ID: userByName(responsible).ID,
      SysUserInfo: peopleJson(responsible),
      StartDateTime: `${dateDaysAgo(daysAgo)}T09:00:00`,
      EndDateTime: `${dateDaysAgo(daysAgo - 10)}T18:00:00`,
      ActualStartDateTime: BasicTaskStatus ? `${dateDaysAgo(daysAgo)}T14:00:00` : null,
      ActualEndDateTime: isDone ? at(Math.max(daysAgo - 8 - (turn % 4), 0), '16:30') : null,
      Completion: isDone ? 100 : BasicTaskStatus * (25 + turn * 9),
      BasicTaskStatus,
      AuditStatus: isDone ? pickCyclic([3, 3, 2, 4, 5], turn) : 0,
      IsArchive: isDone && turn > 18,
      AnnexFile: attachmentsJson(...files),
      Tags: JSON.stringify(tags),
      ProjectState: 4,
      IsReminded: false,
      ProjectOtherExecutors: BasicTaskStatus ? handovers(ID, responsible) : [],
      UpdatedTime: at(Math.max(daysAgo - 1, 0), '17:20'),
      Sort: 100 - turn
    }
  })

/** Two executors (2) and a reader (1). */
const handovers = (task: string, from: Name) =>
  (
    [
      [2, '赵文博'],
      [2, '孙晓燕'],
      [1, '李慧敏']
    ] as const
  )
    .filter(([, to]) => to !== from)
    .map(([Type, to], place) => ({
      ID: stableId(task, 'handed', place),
      Type,
      ToUserID: userByName(to).ID,
      ToUserName: to,
      FromUserID: userByName(from).ID,
      FromUserName: from
    }))

/**
 * The second reply comes a day after the first, but no later than today. AnnexFile is a JSON list
 * even without a file.
 */
const storeReplies = (site: Site, task: string, daysAgo: number): void =>
  store('ProjectOtherTaskReply', site.project, [
    { by: '王建国', at: at(daysAgo, '18:05'), ProjectOther_ID: task, Content: '资料已齐，明天上午碰一次头。', AnnexFile: '[]' },
    {
      by: '李慧敏',
      at: at(Math.max(daysAgo - 1, 0), '09:15'),
      ProjectOther_ID: task,
      Content: '好，注意和总包核对时间。',
      AnnexFile: attachmentsJson('monthlyReport')
    }
  ])
