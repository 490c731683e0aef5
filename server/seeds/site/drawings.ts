import { tower } from '../../../scripts/models-tower'
import { personText } from '../../people'
import { type Site, seedSiteRecords } from '../fill'
import { at, list, pickCyclic, stableId } from '../make'
import { userByName } from '../people'
import { store } from '../store'

/** The drawings of each class. Electrical, water and air-conditioning drawings have numbers of their own. */
const kinds: [name: string, drawings: string][] = [
  [
    '勘察',
    'KC-01 勘探点平面图、KC-02 1-1 地质剖面图、KC-03 2-2 地质剖面图、KC-04 钻孔柱状图、KC-05 持力层等高线图、KC-06 地下水位图、KC-07 地下管线图、KC-08 基坑支护剖面图'
  ],
  [
    '建筑',
    'JS-01 总平面图、JS-02 地下一层平面图、JS-03 首层平面图、JS-04 标准层平面图、JS-05 屋面排水图、JS-06 1-1 剖面图、JS-07 墙身大样、JS-08 节点大样'
  ],
  [
    '结构',
    'GS-01 基础平面图、GS-02 梁配筋图、GS-03 板配筋图、GS-04 柱平法图、GS-05 剪力墙配筋图、GS-06 后浇带详图、GS-07 车库底板配筋图、GS-08 钢屋盖平面图'
  ],
  [
    '机电',
    'DS-01 照明平面图、DS-02 配电系统图、DS-03 防雷接地图、SS-01 给排水平面图、SS-02 消火栓平面图、NS-01 空调风管平面图、NS-02 排烟平面图、DS-04 智能化系统图'
  ]
]

/** The classes of drawings or models; they form a tree. */
function storeClasses(site: Site, entity: string): void {
  const by = '石明远'
  const root = stableId(site.project, entity, '施工图')
  store(entity, site.project, [
    { by, at: at(200, '09:00'), ID: root, Name: '施工图', Parent_ID: null },
    ...kinds.map(([Name]) => ({ by, at: at(199, '09:00'), ID: stableId(site.project, entity, Name), Name, Parent_ID: root }) as const)
  ])
}

/** The first drawing of each class was added first. */
const drawn = list(8, place => kinds.map(([kind, drawings]) => ({ kind, drawing: pickCyclic(drawings.split('、'), place) })))
  .flat()
  .toReversed()
const designed = drawn.filter(({ kind }) => kind !== '勘察')
function fileOf({ drawing }: (typeof drawn)[number], turn: number, prefix = '') {
  const [number = ''] = drawing.split(' ')
  return { Name: drawing.replace(' ', ` ${prefix}`), CadFileName: `${number}.dwg`, Length: 1_240_000 + turn * 187_321 }
}
/** The drawings are complete before the works begin. Only changed ones follow later. */
const drawnAt = (site: Site, turn: number): string => at(site.begun + 12 + turn, '15:12')

/** The drawing that was added first, which the dashboards show. */
export const firstDrawing = (site: Site): object => ({
  ID: stableId(site.project, 'ProjectCadDrawing', 0),
  ...fileOf(pickCyclic(drawn, drawn.length - 1), drawn.length - 1),
  CreatedTime: drawnAt(site, drawn.length - 1),
  CreatedUserInfo: personText(userByName('王建国'))
})

const drawingsOf = (entity: 'ProjectCadDrawing' | 'ProjectDrawingFile', menu: string, prefix?: string) => (site: Site) => {
  storeClasses(site, `${entity}Class`)
  const all = prefix ? designed : drawn
  seedSiteRecords(site, entity, menu, all.length, ({ turn }) => {
    const drawing = pickCyclic(all, turn)
    return {
      ...(!prefix && { at: drawnAt(site, turn) }),
      ...fileOf(drawing, turn, prefix),
      IsArchive: turn > 10,
      // Survey, construction, or the design of working drawings.
      ProjectState: drawing.kind === '勘察' ? 6 : turn < 20 ? 4 : 3,
      [`${entity}Class_ID`]: stableId(site.project, `${entity}Class`, drawing.kind)
    }
  })
}

const drawings = drawingsOf('ProjectCadDrawing', '图纸管理')
const changedDrawings = drawingsOf('ProjectDrawingFile', '设计变更图', '变更：')

/** Each has one size, in bytes: the lists show that of the original, or that of the version for phones. */
const models = [
  { name: '综合楼全专业模型', DBName: tower.stem, kind: '建筑', state: 4, size: 2_310_000 },
  { name: '门卫房模型', DBName: 'DemoGatehouse001', kind: '建筑', state: 4, size: 96_000 },
  { name: '幕墙深化模型', DBName: '', kind: '结构', state: 3, size: 94_300_000 },
  { name: '机电管综模型', DBName: '', kind: '机电', state: 3, size: 143_700_000 },
  // One package is damaged, and reading the other one is forbidden.
  { name: '地下室结构模型', DBName: 'DemoBroken000001', kind: '结构', state: 4, size: 1_130_000 },
  { name: '人防专业模型', DBName: 'DemoRestricted01', kind: '建筑', state: 4, size: 640_000 }
]

export const modelID = (project: string, turn: number): string => stableId(project, 'model', turn)

/** The model that is open when the viewer starts. */
export const towerModel = ({ project }: Site): { ModelID: string; ModelName: string } => ({
  ModelID: modelID(project, 0),
  ModelName: pickCyclic(models, 0).name
})

function buildingModels(site: Site): void {
  storeClasses(site, 'ProjectModelClass')
  store(
    'ProjectModel',
    site.project,
    models.slice(0, site.isMain ? undefined : 1).map(({ name, DBName, kind, state, size }, turn) => ({
      by: '石明远',
      at: at(60 - turn * 9, '15:30'),
      ID: modelID(site.project, turn),
      Name: name,
      DBName,
      Length: size,
      LightSize: DBName ? size : 0,
      // The conversion of one model is in progress, and that of another one has failed.
      IsCompleted: Boolean(DBName),
      IsFailed: turn === 3,
      IsDefaultLoad: turn === 0,
      ProjectState: state,
      ProjectModelClass_ID: stableId(site.project, 'ProjectModelClass', kind)
    }))
  )
}

export default [drawings, changedDrawings, buildingModels]
