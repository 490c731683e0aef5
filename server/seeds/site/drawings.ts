import { tower } from '../../../scripts/models-tower'
import { personText } from '../../people'
import { type Site, seedSiteRecords } from '../fill'
import { at, pickCyclic, stableId } from '../make'
import { userByName } from '../people'
import { store } from '../store'

const kinds: [name: string, code: string, subjects: string][] = [
  [
    '建筑',
    'JS',
    '总平面图、地下一层平面图、首层平面图、标准层平面图、屋面排水图、1-1 剖面图、楼梯大样、节点大样、墙身大样、门窗表、卫生间详图'
  ],
  [
    '结构',
    'GS',
    '基础平面图、梁配筋图、板配筋图、柱平法图、剪力墙配筋图、楼梯结构图、后浇带详图、车库底板配筋图、钢屋盖平面图、连廊结构图、预埋件详图'
  ],
  [
    '机电',
    'DS',
    '消防系统图、空调风管平面图、照明平面图、给排水平面图、弱电桥架平面图、防雷接地图、配电系统图、智能化系统图、消火栓平面图、排烟平面图、电梯机房详图'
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

const count = 32
function fileOf(turn: number, prefix = '') {
  const [, code, subjects] = pickCyclic(kinds, turn)
  const place = Math.ceil((count - turn) / kinds.length)
  const number = `${code}-${String(place).padStart(2, '0')}`
  return {
    Name: `${number} ${prefix}${pickCyclic(subjects.split('、'), place - 1)}`,
    CadFileName: `${number}.dwg`,
    Length: 1_240_000 + turn * 187_321
  }
}
/** The drawings are complete before the works begin. Only changed ones follow later. */
const drawnAt = (site: Site, turn: number): string => at(site.begun + 12 + turn, '15:12')

/** The drawing that was added first, which the dashboards show. */
export const firstDrawing = (site: Site): object => ({
  ID: stableId(site.project, 'ProjectCadDrawing', 0),
  ...fileOf(count - 1),
  CreatedTime: drawnAt(site, count - 1),
  CreatedUserInfo: personText(userByName('王建国'))
})

const drawingsOf = (entity: 'ProjectCadDrawing' | 'ProjectDrawingFile', menu: string, prefix?: string) => (site: Site) => {
  storeClasses(site, `${entity}Class`)
  seedSiteRecords(site, entity, menu, count, ({ turn }) => {
    const [kind] = pickCyclic(kinds, turn)
    return {
      ...(!prefix && { at: drawnAt(site, turn) }),
      ...fileOf(turn, prefix),
      IsArchive: turn > 10,
      // Most drawings belong to the construction stage.
      ProjectState: turn < 20 ? 4 : turn % 7,
      [`${entity}Class_ID`]: stableId(site.project, `${entity}Class`, kind)
    }
  })
}

const drawings = drawingsOf('ProjectCadDrawing', '图纸管理')
const changedDrawings = drawingsOf('ProjectDrawingFile', '设计变更图', '变更：')

const models = [
  { name: '综合楼全专业模型', DBName: tower.stem, kind: '建筑', state: 4, Length: 186_400_000, LightSize: 2_310_000 },
  { name: '门卫房模型', DBName: 'DemoGatehouse001', kind: '建筑', state: 4, Length: 12_800_000, LightSize: 96_000 },
  { name: '幕墙深化模型', DBName: '', kind: '结构', state: 3, Length: 94_300_000, LightSize: 0 },
  { name: '机电管综模型', DBName: '', kind: '机电', state: 3, Length: 143_700_000, LightSize: 0 },
  // One package is damaged, and reading the other one is forbidden.
  { name: '地下室结构模型', DBName: 'DemoBroken000001', kind: '结构', state: 4, Length: 71_200_000, LightSize: 1_130_000 },
  { name: '人防专业模型', DBName: 'DemoRestricted01', kind: '建筑', state: 4, Length: 38_500_000, LightSize: 640_000 }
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
    models.slice(0, site.isMain ? undefined : 1).map(({ name, DBName, kind, state, Length, LightSize }, turn) => ({
      by: '石明远',
      at: at(60 - turn * 9, '15:30'),
      ID: modelID(site.project, turn),
      Name: name,
      DBName,
      Length,
      LightSize,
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
