/** The display fields and the position of a clash, by the type of its report. */
import type { Clash } from '@/api/ModelViewer'
import { dateTime } from '@/entities/codecs'
import type { DisplayField } from '@/shapes/blocks/blocks'
import type { CollisionPin } from '../scene/clashes'

/** The report types by number, in the same order as `clashFacts`. */
export const clashKinds = ['碰撞检测', '三维校审', '预留孔洞分析']

export const clashFacts: readonly (readonly DisplayField<Clash>[])[] = [
  [
    ['问题楼层', 'Layer'],
    ['相关图号', 'FigureNo'],
    ['碰撞区域', 'GridPosition'],
    ['问题描述', 'Name'],
    ['优化建议', 'Suggestions'],
    ['设计回复', 'Reply']
  ],
  [
    ['序号', 'Code'],
    ['楼层', 'Layer'],
    ['图号', 'FigureNo'],
    ['图纸名称', 'DrawingName'],
    ['图纸版本', 'DrawingCode'],
    ['问题位置', 'GridPosition'],
    ['设计专业', 'Professional'],
    ['问题描述', 'Name'],
    ['发出人', 'SendPeople'],
    ['日期', 'SendDate', dateTime],
    ['优化建议', 'Suggestions'],
    ['设计院回复', 'Reply'],
    ['业主确认', 'OwnersConfirm']
  ],
  [
    ['编号', 'Code'],
    ['专业', 'Professional'],
    ['尺寸', 'Size'],
    ['位置', 'Position'],
    ['问题描述', 'Name'],
    ['备注', 'Remark']
  ]
]

/** Reports state the height in tenths of a metre. */
const scales = { x: 1000, y: 1000, z: 100 }

/** Converts "x:12.3、y:4、z:56" to a point in millimetres. Returns `undefined` if a coordinate is missing. */
export function clashPoint(text: string | null | undefined): string | undefined {
  const plain = (text ?? '').replaceAll(/[\s↵]/g, '')
  const numbers = Object.entries(scales).map(([axis, scale]) => {
    const [, number] = new RegExp(`${axis}:(-?\\d+(?:\\.\\d+)?(?:e[-+]?\\d+)?)(?:[、,]|$)`, 'i').exec(plain) ?? []
    return number === undefined ? Number.NaN : Number(number) * scale
  })
  return numbers.every(Number.isFinite) ? numbers.join() : undefined
}

const bare = (id: string): string => id.replaceAll(/\s/g, '')

/** Returns the pins of all clashes that name both of their elements. */
export const clashPins = (clashes: readonly Clash[]): CollisionPin[] =>
  clashes.flatMap(({ ID, Name, LeftGliID, LeftModleID, RightGliID, RightModleID, GridPoints }) =>
    LeftGliID && RightGliID
      ? {
          ID,
          markerName: Name,
          model1: { modelId: LeftModleID ?? '', elementId: bare(LeftGliID) },
          model2: { modelId: RightModleID ?? '', elementId: bare(RightGliID) },
          pos: clashPoint(GridPoints)
        }
      : []
  )
