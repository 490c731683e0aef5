/** Records of the viewer: views, notes, codes and properties of elements. */
import { attachmentsJson, type FileKey, fileText } from '../files'
import type { Site } from '../fill'
import { at, list, pickCyclic, stableId } from '../make'
import type { Name } from '../people'
import { store } from '../store'
import { towerModel } from './drawings'
import { elements, pin, viewFrom } from './parts/pins'

/**
 * The view is kept as text because it is stored unchanged in two places: the View field and the
 * camera of the picture. The first entry becomes the default view.
 */
const views: [name: string, description: string, view: string, picture: FileKey][] = [
  ['综合楼全景', '例会投屏的默认视角。', viewFrom(85_000), 'viewWhole'],
  ['南立面', '核对幕墙分格和层间铝板。', '0,-60000,0,-0.15,0', 'viewSouth'],
  ['屋面俯视', '设备基础和女儿墙复核。', '0,-70000,0,-1.35,0', 'viewRoof'],
  ['东北角', '塔机附着位置。', '0,-75000,0,-0.5,2.4', 'viewCorner']
]

/**
 * The picture's file contains JSON, which is parsed and extended. The camera must come after the
 * spread, so that it replaces a camera that the file may already contain.
 */
function savedViews(site: Site): void {
  // Renamed because the stored list of models uses modelId and modelName as its keys, unlike the
  // fields of towerModel().
  const { ModelID: modelId, ModelName: modelName } = towerModel(site)
  store(
    'ProjectModelView',
    site.project,
    views.map(([Name, Description, View, picture], turn) => ({
      by: '石明远',
      at: at(40 - turn * 6, '10:20'),
      Name,
      Description,
      View,
      Pivot: '21000,12000,16000',
      Models: JSON.stringify([{ modelId, modelName }]),
      AnnexFile: JSON.stringify({ ...JSON.parse(fileText(picture)), camera: View }),
      IsDefault: turn === 0
    }))
  )
}

interface Note {
  name: string
  text: string
  by: Name
  /**
   * In order of time: each reply is dated a day after the one before it, and the list may be
   * empty.
   */
  replies: [by: Name, text: string][]
}
const notes: Note[] = [
  {
    name: '9 层南侧玻璃分格',
    text: '此处单元宽 5900 mm，超出运输限宽，建议一分为二。',
    by: '王建国',
    replies: [
      ['葛春来', '同意，深化图按 2950 mm 分格，下周一出图。'],
      ['汪思齐', '立面效果可以接受，竖梃颜色同层间铝板。']
    ]
  },
  {
    name: '核心筒门洞标高',
    text: '门洞顶与消防主管冲突，管底需抬高 120 mm。',
    by: '吴振宇',
    replies: [['傅雅琴', '梁下净高够，可以抬。']]
  },
  { name: '屋面设备基础', text: '冷却塔基础未建模，影响荷载复核。', by: '赵文博', replies: [] },
  {
    name: '首层雨篷连接件',
    text: '预埋件位置与幕墙龙骨重合，请幕墙单位复核。',
    by: '孙晓燕',
    replies: [['葛春来', '已改为后置埋件，计算书随方案一并报审。']]
  },
  { name: '架空层净高', text: '风管底标高 2.25 m，低于合同约定的 2.40 m。', by: '陈思远', replies: [] },
  {
    name: '层间铝板色差',
    text: '样板段与封样相差明显，3 层以上暂缓安装。',
    by: '王建国',
    replies: [['葛春来', '退换 36 块，三日内到场。']]
  }
]

/**
 * Notes get the pins 3 to 8 and elementCodes() uses 12 to 15, so the two kinds do not ask for the
 * same pin. Adding more than nine notes would make them overlap.
 */
function modelNotes(site: Site): void {
  for (const [turn, { name, text, by, replies }] of notes.entries()) {
    // Calculated here because the replies refer to the note by this ID.
    const ID = stableId(site.project, 'model note', turn)
    // Notes are four days apart, from 26 days ago down to 6. A note must be older in days than its
    // number of replies, or the last reply would no longer lie in the past.
    const daysAgo = 26 - turn * 4
    const shared = { by, at: at(daysAgo, '15:40'), ID, Name: name, Content: text, AnnexFile: attachmentsJson('modelNote') }
    store('ProjectModelViewport', site.project, [{ ...shared, ...pin(site, turn + 3) }])
    // Inside the map, by is the author of the reply and hides the author of the note. Only replies
    // after the first have a picture, and hasPic and AnnexFile test the same condition so that
    // they agree.
    store(
      'ProjectModelCommentReply',
      site.project,
      replies.map(([by, Content], place) => ({
        by,
        at: at(daysAgo - 1 - place, '09:15'),
        ProjectModelViewport_ID: ID,
        Content,
        hasPic: place > 0,
        AnnexFile: place > 0 ? attachmentsJson('facade') : '[]'
      }))
    )
  }
}

const codes: [name: string, major: string, category: string, remark: string][] = [
  ['幕墙样板段说明', '幕墙', '样板引路', '扫码查看分格、打胶和验收要点。'],
  ['3 层核心筒实测数据', '结构', '实测实量', '垂直度、平整度和截面尺寸。'],
  ['层间防火封堵做法', '建筑', '工艺交底', '岩棉厚度不小于 200 mm，上下镀锌钢板。'],
  ['玻璃单元安装记录', '幕墙', '过程记录', '每单元登记编号、安装人和日期。']
]

/**
 * Odd turns attach the test report under the name of the code, as a pair of key and title; even
 * turns attach the facade photo by its key alone.
 */
function elementCodes(site: Site): void {
  store(
    'QRCodeCustom',
    site.project,
    codes.map(([Name, Major, Category, Remark], turn) => ({
      by: '冯雨晴',
      at: at(30 - turn * 5, '11:05'),
      Name,
      Major,
      Category,
      Remark,
      Documents: '[]',
      AnnexFile: attachmentsJson(turn % 2 ? ['testReport', Name] : 'facade'),
      ...pin(site, turn + 12)
    }))
  )
}

/** Properties that users have added to the panes of the ground floor. */
function elementProperties(site: Site): void {
  // The filter needs the exact storey and name used in the model. At least six panes must match:
  // with fewer, pickCyclic() returns a pane again, and the same pane and property give the same ID
  // twice.
  const panes = elements.filter(({ storey, name }) => storey === '1层' && name === '中空玻璃')
  // The key ends up in Name and the value in ComponentName.
  const properties = { 生产厂家: '澄江幕墙装饰有限公司', 玻璃配置: '8Low-E+12A+8 钢化', 传热系数: '1.8 W/(㎡·K)' }
  // Six panes with three properties each give 18 rows. The element is taken out of each entry
  // before the rest is spread, so that only its ID is stored.
  store(
    'ProjectModelExtendProperty',
    '',
    list(6, turn => Object.entries(properties).map(([Name, ComponentName]) => ({ ComponentName, Name, element: pickCyclic(panes, turn) })))
      .flat()
      .map(({ element, ...property }) => ({
        by: '石明远',
        at: at(20, '14:00'),
        ID: stableId(site.project, 'property', element.id, property.Name),
        ProjectModel_ID: towerModel(site).ModelID,
        Component_ID: String(element.id),
        ...property
      }))
  )
}

/** A faulty element of the facade is highlighted, and moved so that the elements behind it are visible. */
function adjustedElements(site: Site): void {
  const { ModelID } = towerModel(site)
  // The panes share a single row, with their IDs joined by commas.
  const panes = elements.filter(({ storey, name }) => storey === '2层' && name === '中空玻璃')
  store('ProjectModelComponentAdjust', site.project, [
    {
      by: '石明远',
      at: at(12, '10:30'),
      Name: '2 层待更换玻璃',
      MmodelID: ModelID,
      ElementIDs: panes.map(({ id }) => id).join(),
      Color: '#ff5c35',
      Alpha: 0,
      OffsetXYZ: '0,0,0'
    }
  ])
}

/**
 * Each function takes the site and stores its own records without reading those of the others.
 */
export default [adjustedElements, savedViews, modelNotes, elementCodes, elementProperties]
