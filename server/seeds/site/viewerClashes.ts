/** Reports on elements of the demo model that collide. */
import type { Site } from '../fill'
import { at, dateDaysAgo, pickCyclic, stableId } from '../make'
import { store } from '../store'
import { towerModel } from './drawings'
import { centreOf, elements } from './parts/pins'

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

/**
 * Stores each report and then its clashes, looking up two real elements of the demo model for each
 * clash, so that the viewer can be pointed at them. The report's position in the list is its type,
 * and also sets its date and the letter of its codes: a fourth report would need another letter in
 * 'ABC'.
 */
export default function clashReports(site: Site): void {
  // Returns the first element whose name begins with the given text, so names in the model may
  // have a suffix. The result is undefined if the storey has none.
  const onStorey = (storey: string, name: string) => elements.find(part => part.storey === storey && part.name.startsWith(name))
  for (const [DataType, { name, problems }] of reports.entries()) {
    const report = stableId(site.project, 'clash report', DataType)
    // The reports are dated 33, 24 and 15 days ago. SendDate repeats this calculation, so change
    // both together.
    const common = { by: '石明远', at: at(33 - DataType * 9, '16:30') } as const
    store('ProjectOptimizationproposal', site.project, [{ ...common, ID: report, Name: name, DataType }])
    // The rest element collects the last two texts of a problem, the names of the left and right
    // element.
    for (const [turn, [Name, Suggestions, ...sides]] of problems.entries()) {
      // Clashes are spread over the storeys 3, 5 and 7. The model must contain both named elements
      // on that storey.
      const Layer = `${turn * 2 + 3}层`
      const [left, right] = sides.map(side => onStorey(Layer, side))
      // Stops the seeding when the model no longer has one of the elements, and names the storey
      // and both sides. It also lets the types rule out undefined below.
      if (!left || !right) throw new Error(`${Layer}: ${sides}`)
      // The clash is placed at the centre of the left element; the right one does not affect it.
      // The defaults are there for the types, as a coordinate read from a list may be undefined.
      const [x = 0, y = 0, z = 0] = centreOf(left)
      const GridPosition = `${turn + 2}-${turn + 3} 轴交 B 轴`
      // Only the first clash of each report has a reply and the owner's confirmation. Its code is
      // A-001 in the first report and B-001 in the second.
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
