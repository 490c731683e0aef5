/** Records of the viewer: views, notes, clash reports, codes and properties of elements. */
import { contracts, contractTypes, isOfType } from '../../contracts'
import { type Row, table } from '../../rows'
import { attachmentsJson, type FileKey, fileText } from '../files'
import type { Site } from '../fill'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { type Name, userByName } from '../people'
import { store } from '../store'
import { towerModel } from './drawings'
import { centreOf, elements, front, pin, viewFrom } from './parts/pins'

const views: [name: string, description: string, view: string, picture: FileKey][] = [
  ['综合楼全景', '例会投屏的默认视角。', viewFrom(85_000), 'viewWhole'],
  ['南立面', '核对幕墙分格和层间铝板。', '0,-60000,0,-0.15,0', 'viewSouth'],
  ['屋面俯视', '设备基础和女儿墙复核。', '0,-70000,0,-1.35,0', 'viewRoof'],
  ['东北角', '塔机附着位置。', '0,-75000,0,-0.5,2.4', 'viewCorner']
]

function savedViews(site: Site): void {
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
  replies: [by: Name, text: string][]
}
const notes: Note[] = [
  {
    name: '4 层南侧玻璃分格',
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
    text: '样板段与封样相差明显，7 层以上暂缓安装。',
    by: '王建国',
    replies: [['葛春来', '退换 36 块，三日内到场。']]
  }
]

function modelNotes(site: Site): void {
  for (const [turn, { name, text, by, replies }] of notes.entries()) {
    const ID = stableId(site.project, 'model note', turn)
    const daysAgo = 26 - turn * 4
    const shared = { by, at: at(daysAgo, '15:40'), ID, Name: name, Content: text, AnnexFile: attachmentsJson('modelNote') }
    store('ProjectModelViewport', site.project, [{ ...shared, ...pin(site, turn + 3) }])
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

/** The types of reports by number. Each clash is between two elements of a storey. */
const reports: { name: string; problems: [text: string, advice: string, left: string, right: string][] }[] = [
  {
    name: '幕墙与结构碰撞检测报告',
    problems: [
      ['层间铝板与楼板外挑边重叠 60 mm', '楼板外挑边收进 80 mm，缝内填防火岩棉。', '层间铝板', '现浇楼板'],
      ['玻璃单元下口与楼板面净距不足', '单元下口抬高 30 mm，踢脚收口随之调整。', '中空玻璃', '现浇楼板'],
      ['核心筒墙与楼板后浇带错位', '后浇带平移 200 mm，避开墙端暗柱。', '核心筒墙', '现浇楼板']
    ]
  },
  {
    name: '主体结构三维校审意见',
    problems: [
      ['核心筒墙厚图纸为 350 mm，模型为 300 mm', '以结构图第三版为准修改模型。', '核心筒墙', '现浇楼板'],
      ['层间铝板高度与立面图不一致', '立面图标注 900 mm，请设计统一。', '层间铝板', '中空玻璃']
    ]
  },
  {
    name: '核心筒预留孔洞分析',
    problems: [
      ['消火栓主管穿墙处未预留套管', '补 DN200 刚性套管，洞口四周加筋。', '核心筒墙', '现浇楼板'],
      ['新风管穿墙洞尺寸偏小', '洞口由 800×400 改为 1000×450。', '核心筒墙', '现浇楼板']
    ]
  }
]

function storeClashReports(site: Site): void {
  const onStorey = (storey: string, name: string) => elements.find(part => part.storey === storey && part.name.startsWith(name))
  for (const [DataType, { name, problems }] of reports.entries()) {
    const report = stableId(site.project, 'clash report', DataType)
    const common = { by: '石明远', at: at(33 - DataType * 9, '16:30') } as const
    store('ProjectOptimizationproposal', site.project, [{ ...common, ID: report, Name: name, DataType }])
    for (const [turn, [Name, Suggestions, ...sides]] of problems.entries()) {
      const Layer = `${turn * 2 + 3}层`
      const [left, right] = sides.map(side => onStorey(Layer, side))
      if (!left || !right) throw new Error(`${Layer}: ${sides}`)
      const [x = 0, y = 0, z = 0] = centreOf(left)
      const GridPosition = `${turn + 2}-${turn + 3} 轴交 B 轴`
      store('ProjectOptimizationproposalDetail', site.project, [
        {
          ...common,
          ID: stableId(report, turn),
          ProjectOptimizationproposal_ID: report,
          DataType,
          Name,
          Suggestions,
          Reply: turn ? '' : '同意，随下一版图纸修改。',
          LeftModleID: towerModel(site).ModelID,
          LeftGliID: String(left.id),
          RightModleID: towerModel(site).ModelID,
          RightGliID: String(right.id),
          // In metres, but the height in tenths of a metre.
          GridPoints: `x:${x / 1000}、y:${y / 1000}、z:${z / 100}`,
          ImageUrl: JSON.stringify([`/api/File/${stableId('file', 'modelNote')}`]),
          SendDate: dateDaysAgo(33 - DataType * 9),
          Layer,
          GridPosition,
          Position: `${Layer} ${GridPosition}`,
          FigureNo: `GS-${String(turn + 12)}`,
          DrawingName: `${Layer}结构平面图`,
          DrawingCode: '第三版',
          Code: `${'ABC'.charAt(DataType)}-${String(turn + 1).padStart(3, '0')}`,
          Professional: pickCyclic(['结构', '给排水', '暖通'], turn + DataType),
          Size: pickCyclic(['DN200', '1000×450'], turn),
          SendPeople: '石明远',
          OwnersConfirm: turn ? '' : '已确认',
          Remark: ''
        }
      ])
    }
  }
}

const codes: [name: string, major: string, category: string, remark: string][] = [
  ['幕墙样板段说明', '幕墙', '样板引路', '扫码查看分格、打胶和验收要点。'],
  ['3 层核心筒实测数据', '结构', '实测实量', '垂直度、平整度和截面尺寸。'],
  ['层间防火封堵做法', '建筑', '工艺交底', '岩棉厚度不小于 200 mm，上下镀锌钢板。'],
  ['玻璃单元安装记录', '幕墙', '过程记录', '每单元登记编号、安装人和日期。']
]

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
      AnnexFile: attachmentsJson(turn % 2 ? 'testReport' : 'facade'),
      ...pin(site, turn + 12)
    }))
  )
}

/** Properties that users have added to the panes of the ground floor. */
function elementProperties(site: Site): void {
  const panes = elements.filter(({ storey, name }) => storey === '1层' && name === '中空玻璃')
  const properties = { 生产厂家: '澄江幕墙装饰有限公司', 玻璃配置: '8Low-E+12A+8 钢化', 传热系数: '1.8 W/(㎡·K)' }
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

/** Records about the whole front: their type, and a word in their name. */
const ofTheFront = [
  ['ProjectCadDrawing', '节点大样'],
  ['ProjectFiles', '建施-01'],
  ['ProjectMember', userByName('葛春来').ID],
  ['ProjectOther', '幕墙'],
  ['ProjectOtherFile', '现场巡查录像 1']
]
function storeFrontRecords(site: Site): void {
  let turn = 0
  /** A pin is placed at the first element, and its view shows the last one. */
  const linked = () => {
    const start = (turn++ * 31) % front.length
    const turned = [...front.slice(start), ...front.slice(0, start)]
    const place = { ViewPos: viewFrom(60_000), currentPos: centreOf(turned[0] as (typeof front)[number]).join() }
    const isEnd = (n: number) => n === 0 || n === turned.length - 1
    return JSON.stringify(turned.map(({ id }, n) => ({ ...towerModel(site), ID: String(id), ...(isEnd(n) && place) })))
  }
  for (const [entity = '', word = ''] of ofTheFront) {
    const rows = table(entity)
    for (const { ID, ...row } of rows.all(site.project)) {
      if (JSON.stringify(row).includes(word)) rows.update(ID, { RelationComponent: linked() })
    }
  }
}

/** Changes contain the new elements, and those that they have replaced. */
function storeChangedElements(site: Site): void {
  const changes = contracts.all(site.project).filter(isOfType(contractTypes.change))
  for (const [turn, { ID }] of changes.slice(0, 4).entries()) {
    const [AfterModel, BeforeModel] = [turn * 7, turn * 7 + 1].map(place => pin(site, place).RelationComponent)
    contracts.update(ID, { AfterModel, BeforeModel } as object)
  }
}

/** Photos and videos have a pin at the place where they were taken. */
function storePinnedMedia(site: Site): void {
  const media = table<Row & { FileType?: number; RelationComponent?: string }>('ProjectOtherFile')
  for (const kind of [1, 2]) {
    const some = media.all(site.project).filter(({ FileType }) => FileType === kind)
    for (const [turn, { ID }] of some.slice(-2).entries()) media.update(ID, pin(site, 20 + kind * 2 + turn))
  }
  // They are visible only on the model.
  store('ProjectOtherFile', site.project, [
    { by: '郑海涛', at: at(8, '10:20'), Name: '塔机监控', FileType: 3, AnnexFile: attachmentsJson('aerial'), ...pin(site, 26) },
    { by: '郑海涛', at: at(8, '10:30'), Name: '现场全景', FileType: 4, AnnexFile: attachmentsJson('hero'), ...pin(site, 27) }
  ])
}

/** A faulty element of the facade is highlighted, and moved so that the elements behind it are visible. */
function adjustedElements(site: Site): void {
  const { ModelID } = towerModel(site)
  const panes = elements.filter(({ storey, name }) => storey === '5层' && name === '中空玻璃')
  store('ProjectModelComponentAdjust', site.project, [
    {
      by: '石明远',
      at: at(12, '10:30'),
      Name: '5 层待更换玻璃',
      MmodelID: ModelID,
      ElementIDs: panes.map(({ id }) => id).join(),
      Color: '#ff5c35',
      Alpha: 0,
      OffsetXYZ: '0,0,0'
    }
  ])
}

export default [
  storeChangedElements,
  storePinnedMedia,
  adjustedElements,
  storeFrontRecords,
  savedViews,
  modelNotes,
  storeClashReports,
  elementCodes,
  elementProperties
]
