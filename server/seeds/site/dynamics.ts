/*
 * Stores the posts of the site's news feed, going through the table of posts twice. A post's text
 * is completed with a spot that place finds from its where, so the words fit the site and the day.
 * Some turns become aerial posts instead, with their own text, tag and pictures. Comments and
 * likes are added for the main site alone.
 */
import { personText } from '../../people'
import { attachmentsJson, type FileKey } from '../files'
import { type Site, seedSiteRecords, type Where } from '../fill'
import { at, pickCyclic, stableId } from '../make'
import { type Name, peopleJson, userByName } from '../people'

/**
 * The text is a function because the spot is known only when the record is made. In the table,
 * where holds either one fixed place or a first text followed by a work of the calendar.
 */
interface Post {
  text: (spot: string) => string
  where: Where
  tags: string
  photos: FileKey[]
  comments?: [by: Name, text: string][]
}

/**
 * Comments are written here in the order of the talk, oldest first. The code below relies on this
 * for the times and for whom each one answers.
 */
const posts: Post[] = [
  {
    text: spot => `${spot}正在浇筑，钢筋间距和保护层已复核，坍落度 180 mm，符合要求。`,
    where: ['顶板', '浇筑'],
    tags: '主体结构，混凝土',
    photos: ['pour', 'deck', 'rebar'],
    comments: [
      ['赵文博', '试块留了几组？'],
      ['王建国', '标养 2 组，同条件 1 组。']
    ]
  },
  {
    text: spot => `${spot}第二道支撑拆除完成，监测数据稳定，明天开始绑扎外墙钢筋。`,
    where: ['', '支撑拆除'],
    tags: '基坑',
    photos: ['pit']
  },
  {
    text: spot => `${spot}卷材第一层铺贴完成，明早检查搭接后铺第二层。`,
    where: ['', '屋面防水'],
    tags: '防水',
    photos: ['roof', 'brick'],
    comments: [['李慧敏', '临边防护恢复了没有？']]
  },
  {
    text: spot => `HRB400E 钢筋 58.6 t 进场，堆放在${spot}，见证取样已送检。`,
    where: ['钢筋加工场 2 号堆位'],
    tags: '材料进场',
    photos: ['bars', 'testReport']
  },
  {
    text: spot => `${spot}地面拼装，起拱值和接口错边复测合格。`,
    where: ['', '钢屋盖'],
    tags: '钢结构、吊装',
    photos: ['hero', 'facade', 'aerial'],
    comments: [
      ['彭刚', '吊车站位已按方案确认，起吊当天有交警配合。'],
      ['孙晓燕', '警戒区按方案扩大到 25 m。'],
      ['王建国', '收到，起吊前开站班会。']
    ]
  },
  {
    text: spot => `${spot}蜂窝麻面已凿除修补，养护满 7 天后复验。`,
    where: ['墙根', '拆模'],
    tags: '质量整改',
    photos: ['defect'],
    comments: [['胡晓明', '同类部位已全部排查，没有新增。']]
  },
  {
    text: spot => `${spot}高支模预压第三级加载完成，最大沉降 6 mm，继续观测 24 小时。`,
    where: ['', '高支模'],
    tags: '危大工程，模板支撑',
    photos: ['props']
  },
  {
    text: spot => `${spot}砌体样板通过四方验收，本周内大面积展开。`,
    where: ['', '砌体'],
    tags: '二次结构，样板引路',
    photos: ['brick'],
    comments: [['方国平', '样板做得不错，按这个标准推广。']]
  },
  {
    text: spot => `周安全检查完成，发现问题 6 项，重点是${spot}的临边防护和临时用电，已当场布置整改。`,
    where: ['', '模板'],
    tags: '安全检查',
    photos: ['facade', 'aerial']
  },
  {
    text: spot => `${spot}温湿度校准完成，本月试块强度全部达标。`,
    where: ['标准养护室'],
    tags: '试验检测',
    photos: ['cubes']
  },
  {
    text: spot => `受阵雨影响，${spot}暂停浇筑两小时，水泵已就位，低洼处安排专人值守。`,
    where: ['顶板', '浇筑'],
    tags: '天气_应急',
    photos: ['pit', 'deck']
  },
  {
    text: spot => `${spot}外架搭设完成，连墙件逐点验收，挂牌使用。`,
    where: ['', '模板'],
    tags: '脚手架',
    photos: ['facade']
  },
  {
    text: spot => `质监站到场抽查${spot}，实体强度和资料均未提出问题。`,
    where: ['', '实体检测'],
    tags: '质监抽查',
    photos: ['deck', 'cubes'],
    comments: [['李慧敏', '辛苦各位，资料继续保持同步。']]
  },
  {
    text: spot => `${spot}管线综合排布会审结束，消防主管改走梁下，净高保住 2.8 m。`,
    where: ['走廊', '机电'],
    tags: '机电，深化设计',
    photos: ['props', 'deck']
  }
]

/**
 * The empty list gives some posts no likes, as on turn 2. Four lists against 14 posts also mean
 * that turns 0 and 14 get different likes.
 */
const likers: Name[][] = [['赵文博', '李慧敏', '王建国'], ['陈思远'], [], ['周立群', '方国平'], ['李慧敏', '孙晓燕', '袁莉', '胡晓明']]

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectDynamic', '现场动态', posts.length * 2, ({ turn, daysAgo, place, pick }) => {
    const { text, where, tags, photos, comments = [] } = pick(posts)
    // This holds for turns 8, 17 and 26.
    const isFromAbove = turn % 9 === 8
    // Videos come with each fifth turn and voices with turns 3, 10, 17 and 24; the others get
    // '[]', which still parses as a list. Three comments are timed 18:10, 18:17 and 18:24, and
    // more than eight would run past minute 59. Each answers the author before it, and the first,
    // which has none before it, answers 王建国. The list must be reversed after this step, as
    // comments[place - 1] counts in the order of the table.
    return {
      DynamicCategory: isFromAbove ? '现场航拍' : '现场动态',
      Content: isFromAbove ? '本周航拍：场地道路、材料堆场和塔机覆盖情况。' : text(place(...where)),
      Tag: isFromAbove ? '航拍' : tags,
      Pictures: isFromAbove ? attachmentsJson('aerial', 'hero') : attachmentsJson(...photos),
      Videos: turn % 5 === 0 ? attachmentsJson('siteWalk') : '[]',
      Voices: turn % 7 === 3 ? attachmentsJson('voiceNote') : '[]',
      Location: turn % 3 ? site.name : '',
      LikeUserInfo: peopleJson(...(site.isMain ? pickCyclic(likers, turn) : [])),
      ProjectState: 4,
      // The newest first.
      ProjectDynamicComments: (site.isMain ? comments : [])
        .map(([by, Content], place) => ({
          ID: stableId(site.project, 'comment', turn, place),
          Content,
          CreatedTime: at(daysAgo, `18:${10 + place * 7}`),
          CreatedBy: userByName(by).ID,
          CreatedUserInfo: personText(userByName(by)),
          ReplyToUserInfo: personText(userByName(comments[place - 1]?.[0] ?? '王建国'))
        }))
        .reverse()
    }
  })
