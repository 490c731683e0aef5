import type { Site } from '../fill'
import { at, month, stableId } from '../make'
import { type Seed, store } from '../store'

/** The progress in each month, counted back from the current one. */
const buildings: [name: string, parts: [name: string, months: string[]][]][] = [
  [
    '1号楼（大剧院）',
    [
      ['主体结构', ['三层梁板', '二层梁板', '首层梁板', '地下室顶板', '底板']],
      ['钢屋盖', ['第二榀拼装', '第一榀吊装', '支座安装']]
    ]
  ],
  [
    '2号楼（美术馆）',
    [
      ['主体结构', ['六层支模', '五层浇筑', '三层浇筑', '二层浇筑', '首层浇筑', '地下室顶板']],
      ['二次结构', ['二层砌筑 60 %', '样板验收']]
    ]
  ],
  [
    '3号楼（文化馆）',
    [
      ['主体结构', ['结构封顶', '二层浇筑', '首层浇筑', '地下室顶板', '底板']],
      ['屋面工程', ['卷材第一层', '找坡层']]
    ]
  ],
  ['裙房及连廊', [['主体结构', ['报告厅高支模', '二层浇筑', '首层浇筑']]]],
  ['室外工程', [['管网与道路', ['东段管沟回填', '东段开挖']]]]
]

export default function buildingProgress(site: Site): void {
  const common = { by: '马超群', at: at(120, '09:40') } as const
  const building = (Name: string, Sort: number, parent: string | null): Seed => ({
    ...common,
    ID: stableId(site.project, 'building', Name, parent ?? ''),
    Name,
    Parent_ID: parent,
    Sort,
    StandardSegmentIdentifier: '[]',
    Remark: ''
  })
  for (const [place, [name, parts]] of buildings.slice(0, site.isMain ? undefined : 1).entries()) {
    const whole = building(name, place + 1, null)
    const below = parts.map(([part], sort) => building(part, sort + 1, String(whole.ID)))
    store('ProjectBuilding', site.project, [whole, ...below])
    // A building has the progress of its main part.
    const shown = [whole, ...below].map((one, turn) => [one.ID, parts[Math.max(turn - 1, 0)]?.[1] ?? []] as const)
    for (const [ProjectBuilding_ID, months] of shown) {
      store(
        'ProjectBuildingProgress',
        site.project,
        months.map((Value, ago) => ({
          ...common,
          ID: stableId(String(ProjectBuilding_ID), ago),
          ProjectBuilding_ID,
          Year: Number(month(ago).slice(0, 4)),
          Month: Number(month(ago).slice(5)),
          Value,
          DataType: 0
        }))
      )
    }
  }
}
