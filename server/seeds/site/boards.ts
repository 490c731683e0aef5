/*
 * Stores the dashboard content of the main site: panels with their cards, survey figures for one
 * menu entry, and comparisons of schemes. The panels come from a table whose keys become the Name
 * of each panel, and whose tuples become its ItemList. A card can point to other data, either by
 * an ID that is computed again with stableId or by a copy of the attachments.
 */
import { attachmentsJson } from '../files'
import type { Site } from '../fill'
import { at, month, stableId } from '../make'
import { tokenOf } from '../projectMenu'
import { store } from '../store'
import { firstDrawing } from './drawings'

/** The year of a time this many years ago. */
const yearsAgo = (years: number): string => month(years * 12).slice(0, 4)

/**
 * A card without settings gets no Param property at all, because spreading undefined adds nothing.
 */
type Card = [name: string, component: number, settings?: object]

/** Other dashboards, and those of other projects, are in static/config. */
const boards = (site: Site): Record<string, Card[]> => ({
  totalControl: [
    ['合同支付', 23],
    ['里程碑', 30],
    ['施工进度计划', 6],
    ['安全质量问题', 31],
    ['现场动态', 25],
    ['投资控制', 19],
    ['报批报建', 3],
    ['项目全景', 67, { 上传图片: JSON.parse(attachmentsJson('hero')) }]
  ],
  TZZX: [
    ['投资估算', 64, { 菜单绑定: stableId(site.project, '目标成本') }],
    ['投资控制', 32],
    ['项目说明', 65, { 富文本: '<p><b>建设内容</b></p><p>大剧院、美术馆、文化馆及配套，总建筑面积 86,400 m²，总投资 6.68 亿元。</p>' }],
    ['报批报建', 37]
  ],
  KCZX: [
    ['勘察图纸', 68, { CAD图纸: [firstDrawing(site)] }],
    ['勘察影像', 67, { 上传图片: JSON.parse(attachmentsJson('pit')) }]
  ],
  JLZX: [
    ['质量问题', 92],
    ['安全问题', 93],
    ['质量分布', 96],
    ['安全分布', 103],
    ['危险源等级', 95, { 类别: '安全' }],
    ['见证与退场', 54],
    ['平行检验', 55],
    ['旁站', 56],
    ['巡视', 57],
    ['验收', 58],
    ['现场航拍', 59],
    ['现场录像', 60, { 上传视频: JSON.parse(attachmentsJson('siteWalk')) }]
  ],
  BIMZX: [
    ['模型说明', 65, { 富文本: '<p>模型精度 LOD 350，每周五更新。碰撞报告见模型管理。</p>' }],
    ['施工进度计划', 6]
  ]
})

/** The content of the project's dashboards. */
export default (site: Site): void => {
  // This stands before the three stores, so a site that is not the main one gets no panels, survey
  // figures or comparisons.
  if (!site.isMain) return
  store(
    'ProjectCustomPanel',
    site.project,
    Object.entries(boards(site)).map(([Name, cards]) => ({
      by: '石明远',
      at: at(100, '10:00'),
      Name,
      ItemList: cards.map(([name, ComponentNo, settings]) => ({
        Name: name,
        ComponentNo,
        Show: true,
        ...(settings && { Param: JSON.stringify(settings) })
      }))
    }))
  )
  // The labels move with the calendar: yearsAgo(1) takes the month 12 months ago and keeps its
  // first four characters. The values add up to 18,600 + 29,400 + 18,800 = 66,800, which is the
  // 6.68 亿元 of the project description if counted in 万元.
  store('ProjectSurveyInfo', site.project, [
    {
      by: '潘书航',
      at: at(300, '10:00'),
      NavToken: tokenOf('目标成本'),
      ProjectSurveyParams: [
        {
          List: [
            { Item: yearsAgo(2), Value: 18_600 },
            { Item: yearsAgo(1), Value: 29_400 },
            { Item: yearsAgo(0), Value: 18_800 }
          ]
        }
      ]
    }
  ])
  // AnnexFile takes the JSON text as attachmentsJson returns it. The cards above parse such text
  // first, because their settings are stringified as a whole and would otherwise hold a string
  // instead of a list.
  store('ProjectScenarioComparison', site.project, [
    {
      by: '汪思齐',
      at: at(700, '10:00'),
      Name: '屋盖方案',
      ProjectSchemes: [{ AnnexFile: attachmentsJson('hero') }, { AnnexFile: attachmentsJson('facade') }]
    },
    {
      by: '汪思齐',
      at: at(690, '10:00'),
      Name: '场地布置',
      ProjectSchemes: [{ AnnexFile: attachmentsJson('aerial') }, { AnnexFile: attachmentsJson('pit') }]
    }
  ])
}
